// A person's turn of a draft, in his team's window.
#include "desktop/Text.h"
#include "editor/app/dialogs/DlgNameObjects.h"
#include "editor/app/drafts/DlgTimedGMPick.h"
#include "editor/app/scouts/ScoutDialogs.h"
#include "editor/app/windows/TeamEditWindow.h"

namespace editor {

void TTeamEditWindow::AddClock() {
  FClock =
      new TTurnClock([this] { return GetTurn(); }, [this] { return GetFrame().GetArea().GetActiveChild() == this; });
  FPoolHeader->addWidget(FTurnBand);
  FPoolHeader->addWidget(FClock);
}

void TTeamEditWindow::AddTurnCommands() {
  const auto mayPick = [this] { return GetTurn() && !GetPersonsTurn().IsCutOnly(); };
  const auto isTurnOf = [this](TDraftKind kind) {
    return [=, this] { return GetTurn() && GetTurn()->GetKind() == kind; };
  };
  AddCommands({
      {"&Draft", nullptr},
      {"&Draft", "&Assign GM", "", [this] { AssignGM(); }, [this] { return IsEditable(); }},
      {"&Draft", "&GM Suggest Pick", "", [this] { SuggestPick(); },
       [=, this] { return mayPick() && FPool.GetRowCount() > 0; }},
      {"&Draft", "&Input Future Pick", "", [this] { InputFuturePick(); }, isTurnOf(TDraftKind::Player)},
      {"&Draft", "&Skip Current Pick", "", [this] { GetPersonsTurn().Skip(); }, mayPick},
      {"&Reports", "&Draft", "", [this] { GetFrame().WMDspRptDrafted(*GetOrganization()); },
       isTurnOf(TDraftKind::Player)},
      {"&Reports", "&Waiver", "", [this] { GetFrame().WMDspRptWaiver(*GetOrganization()); },
       isTurnOf(TDraftKind::Waiver)},
  });
  AddEndDraft();
}

void TTeamEditWindow::WMDRDraftPlayer(TTeam& team) {
  if (&team != &FTeam) return;
  const TPlayerGrid& first = GetPersonsTurn().IsCutOnly() ? FBatters.Grid : FPoolGrid;
  ShowDraftPool();
  FActiveGrid = &first;
  first.GetView().setFocus();
  FClock->BeginTurn();
  Run([this] {
    if (GetTurn() && GetPersonsTurn().WantsSuggestion() && !FPool.IsEmpty()) SuggestPick();
  });
}

void TTeamEditWindow::ShowTurn() {
  FClock->ShowTime();
  FTurnBand->setVisible(GetTurn());
  if (!GetTurn()) return;
  FTurnBand->setText(desktop::ToQString(GetPersonsTurn().GetAdvice()));
  const bool isWaiver = GetTurn()->GetKind() == TDraftKind::Waiver;
  setWindowTitle(windowTitle() + (isWaiver ? tr(" (*ACTIVE WAIVER TEAM*)") : tr(" (*ACTIVE DRAFT TEAM*)")));
}

void TTeamEditWindow::WMComponentChange(TComponentChange change, TBBComponent& component) {
  if (change == TComponentChange::TurnOver && &component == &FTeam) {
    close();
  } else {
    TPlayerEditWindow::WMComponentChange(change, component);
  }
}

bool TTeamEditWindow::CanClose() {
  return GetTurn() ? GetPersonsTurn().MayLeave() : TPlayerEditWindow::CanClose();
}

void TTeamEditWindow::closeEvent(QCloseEvent* event) {
  if (GetTurn()) GetPersonsTurn().Leave();
  TPlayerEditWindow::closeEvent(event);
}

void TTeamEditWindow::AssignGM() {
  const tUserGM* own = GetFrame().GetProfiles().FindGM(FTeam);
  const std::optional<int> chosen = ChooseGM(GetFrame(), own ? own->Number : DefaultProfileNumber, IsTurnTimed());
  if (!chosen) return;
  editor::AssignGM(FTeam, GetFrame().GetProfiles().GetGMProfiles().Find(*chosen));
  GetFrame().GetChanges().NotifyRefresh();
}

// A team without a GM asks one for this pick only.
void TTeamEditWindow::SuggestPick() {
  if (IsTurnTimed()) {
    TTimedGMPickDlg dialog(*GetTurn(), &GetFrame());
    connect(FClock, &TTurnClock::SecondPassed, &dialog, &TTimedGMPickDlg::ShowSecondsLeft);
    dialog.exec();
    if (dialog.GetPlayer()) GetPersonsTurn().Take(*dialog.GetPlayer());
    return;
  }
  if (!CheckPickIsLeft()) return;
  const TProfiles& profiles = GetFrame().GetProfiles();
  const tUserGM* own = profiles.FindGM(FTeam);
  const std::optional<int> number = own ? own->Number : ChooseGM(GetFrame(), DefaultProfileNumber);
  if (number) GetPersonsTurn().OfferSuggestion(*profiles.GetGMProfiles().Find(*number), FPool.GetAllPlayers());
}

void TTeamEditWindow::InputFuturePick() {
  constexpr int FuturePickHelp = 49351;
  const auto names = AskObjectName({"Input Player Name of Future Pick", "", {{}}}, FuturePickHelp, &GetFrame());
  if (names) GetTurn()->PickFuturePlayer(names->Entries.front().Value);
}

}  // namespace editor
