// The menu "Draft" of an organization's window.
#include "desktop/HelpWindow.h"
#include "editor/app/drafts/DraftDialogs.h"
#include "editor/app/scouts/ScoutDialogs.h"
#include "editor/app/windows/EditOrganization.h"
#include "editor/drafts/PersonsTurn.h"

namespace editor {

void TEditOrganization::AddDraftMenu() {
  using enum TDraftKind;
  constexpr int SetupHelp = 49356;
  const auto runs = [this](TDraftKind kind) { return GetDraft() && GetDraft()->GetKind() == kind; };
  const auto isEditable = [this] { return IsEditable(); };
  const auto isIdle = [this] { return IsIdle(); };
  const auto isSaved = [this] { return IsIdle() && HasSavedDraft(FOrganization, Player); };
  const auto end = [this] { GetDraft()->Cancel(); };
  AddCommands({
      {"&Draft", "Assign &Scouts", "", [this] { AssignScouts(GetFrame(), FOrganization); }, isEditable},
      {"&Draft", "Assign &GMs", "", [this] { AssignGMs(GetFrame(), FOrganization); }, isEditable},
      {"&Draft", nullptr},
      {"&Draft", "&1 - Draft Rules", "", [this] { EditDraftRules(GetFrame(), FOrganization); },
       [=] { return isEditable() && !runs(Waiver); }},
      {"&Draft", "&2 - Draft Team Order", "", [this] { EditTeamOrder(GetFrame(), FOrganization, Player, false); },
       [=] { return isIdle() && !isSaved(); }},
      {"&Draft", "&3 - Initialize New Draft", "", [this] { FDrafts.InitializeNewDraft(); }, isIdle},
      {"&Draft", "&4 - Trade Draft Picks", "", [this] { TradePicks(GetFrame(), FOrganization); }, isSaved},
      {"&Draft", "&5 - Edit Draft Results", "", [this] { FDrafts.EditResults(); }, isSaved},
      {"&Draft", nullptr},
      {"&Draft", "&Begin Player Draft", "", [this] { FDrafts.BeginPlayerDraft(); }, isSaved},
      {"&Draft", "&Resume Player Draft", "", [this] { FDrafts.ResumePlayerDraft(); },
       [=, this] { return runs(Player) && GetDraft()->IsPaused(); }},
      {"&Draft", "&End Player Draft", "", end, [=] { return runs(Player); }},
      {"&Draft", nullptr},
      {"&Draft", "Waiver &Draft Rules", "", [=, this] { EditWaiverRules(GetFrame(), FOrganization, runs(Waiver)); },
       [=] { return isEditable() && !runs(Player); }},
      {"&Draft", "Waiver Draft &Team Order", "", [this] { EditTeamOrder(GetFrame(), FOrganization, Waiver, false); },
       isIdle},
      {"&Draft", "Begin &Waiver Draft", "", [this] { FDrafts.BeginWaiverDraft(); }, isIdle},
      {"&Draft", "&End Waiver Draft", "", end, [=] { return runs(Waiver); }},
      {"&Draft", nullptr},
      {"&Draft", "&Help on setting up a Draft", "", [] { desktop::ShowHelpTopic(SetupHelp); }},
  });
}

bool TEditOrganization::CanClose() {
  if (GetDraft()) RefuseDuringDraft(GetFrame(), GetDraft()->GetKind());
  return !GetDraft();
}

}  // namespace editor
