#include "dialogs/lineups/DlgLineupEditor.h"

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "storage/teams/Organization.h"

namespace dialogs {

namespace Command = engine::LineupCommand;

namespace {

// A saved lineup has no players without a position; an order that is being made has.
storage::TLineup GetWholeOrder(const engine::TLineupCard& card) {
  storage::TLineup order = card.SaveAsLineup("");
  for (int slot = 1; slot <= engine::BattingSlots; ++slot) {
    const storage::TPlayer* player = card.GetPlayer(card.GetSlotPlayer(slot));
    if (player) order.SetSlot(slot, player->GetId(), card.GetSlotPosition(slot));
  }
  return order;
}

}  // namespace

TDlgLineupEditorForm::TDlgLineupEditorForm(const engine::TLineupCard& card, RLineupDialogOptions options,
                                           QWidget* parent)
    : TDlgLineupSelectOrDropForm(card, std::move(options), parent) {
  SetHelpTopic(49002);
  setWindowTitle(tr("Edit Lineups for %1").arg(desktop::ToQString(card.GetTeam()->GetFullName())));
  GetOKButton().hide();
  GetCancelButton().setText(tr("&Close"));
  GetManagers().hide();
  GetWhoButton().hide();
  ShowCommands(false, {Command::ResetChanges});
  ShowCommands(true, {Command::DHRules});
  connect(&GetSavedLineups(), &TBoard::EnterPressed, this, [this] { RunCommand(Command::Load); });
  RefreshCommands();
}

RLineupHint TDlgLineupEditorForm::GetHint() const {
  RLineupHint hint = GetEditorHint(GetCard(), HasSavedLineups());
  const std::string obstacle = GetSavingObstacle();
  if (GetCard().IsComplete() && !obstacle.empty()) hint.First = obstacle;
  return hint;
}

void TDlgLineupEditorForm::reject() {
  if (ValidateLineup()) TDlgLineupCommonForm::reject();
}

bool TDlgLineupEditorForm::ValidateLineup() {
  return !IsChanged() || !desktop::AskToKeep(this, tr("Warning"),
                                             tr("The currently displayed lineup has been changed and NOT saved.  "
                                                "Select YES to ALLOW SAVING before exiting."));
}

void TDlgLineupEditorForm::RunCommand(int command) {
  command == Command::DHRules ? SwitchDHRules() : TDlgLineupSelectOrDropForm::RunCommand(command);
}

void TDlgLineupEditorForm::FinishChange() {
  FWhole.reset();
  TDlgLineupSelectOrDropForm::FinishChange();
}

// The lineup may be for other rules than those of the next game. Fitted to them it isn't changed: until the next change
// the other rules bring the whole order back.
void TDlgLineupEditorForm::SwitchDHRules() {
  const storage::TLineup* saved = IsChanged() ? nullptr : GetCard().GetTeam()->FindLineup(GetLineupName());
  if (saved || !FWhole) FWhole = saved ? *saved : GetWholeOrder(GetCard());
  storage::TRules rules;
  rules.DesignatedHitter = !GetCard().IsDHInEffect();
  GetCard().SetRules(rules);
  GetCard().LoadLineup(&*FWhole);
  LoadLineupList();
  SelectFirstOpenSlot();
}

bool TDlgLineupEditorForm::CanDropOnSlot(const TBoard& source, int slot) {
  return &source != &GetSavedLineups() && TDlgLineupSelectOrDropForm::CanDropOnSlot(source, slot);
}

}  // namespace dialogs
