#include "editor/app/drafts/DraftDialogs.h"

#include "editor/app/drafts/DlgDraftOrder.h"
#include "editor/app/drafts/DlgDraftRules.h"

namespace editor {

namespace {

bool RunDraftDialog(TEditorFrame& frame, QDialog&& dialog) {
  if (dialog.exec() != QDialog::Accepted) return false;
  frame.GetChanges().NotifyRefresh();
  return true;
}

}  // namespace

bool EditDraftRules(TEditorFrame& frame, TOrganization& organization) {
  return RunDraftDialog(frame, TDraftRulesDlg(organization, &frame));
}

bool EditWaiverRules(TEditorFrame& frame, TOrganization& organization, bool isDraftRunning) {
  return RunDraftDialog(frame, TWaiverRulesDlg(organization, isDraftRunning, &frame));
}

bool EditTeamOrder(TEditorFrame& frame, TOrganization& organization, TDraftKind kind, bool asks) {
  if (!RunDraftDialog(frame, TDraftTeamOrderDlg(organization, kind, &frame))) return false;
  return !asks || GetDraftTeams(organization, kind).size() == organization.GetTeams().size() ||
         frame.Ask("Confirm", "Not all teams are drafting. Continue?");
}

bool TradePicks(TEditorFrame& frame, TOrganization& organization) {
  return !ReadSavedDraft(organization, TDraftKind::Player).empty() &&
         RunDraftDialog(frame, TTradePicksDlg(organization, frame.GetChanges(), &frame));
}

bool EditPicks(TEditorFrame& frame, TOrganization& organization) {
  return !ReadSavedDraft(organization, TDraftKind::Player).empty() &&
         RunDraftDialog(frame, TEditPicksDlg(organization, frame.GetChanges(), &frame));
}

}  // namespace editor
