#include <QMdiSubWindow>

#include "editor/app/drafts/DlgDraftOrder.h"
#include "editor/app/drafts/DlgDraftRules.h"
#include "editor/app/drafts/DlgTimedGMPick.h"
#include "editor/app/scouts/DlgAssignProfiles.h"
#include "editor/app/scouts/DlgEditGM.h"
#include "editor/app/scouts/DlgEditScout.h"
#include "tests/editor/app/SampleDraftNight.h"
#include "tools/shots/EditorShots.h"

namespace {

using namespace editor;

constexpr std::size_t PersonsTeam = 5;

// Three kinds of GMs, two scouts, one person, and a traded pick.
void PrepareNight(TStarterDisks& disks, TProfiles& profiles) {
  TProfileList<tUserGM>& managers = profiles.GetGMProfiles();
  managers.Store("Wolkenmauer, the gambler of the West",
                 {.Type = TGMType::AAA, .TakesBestStarter = true, .TakesBestPlayer = true, .LastBestPlayerRound = 4});
  managers.Store("Rookie", {.Type = TGMType::AA});
  PrepareWholeDraft(disks.GetLeague(), *managers.Find(0));
  AssignGM(disks.GetTeam(1), managers.Find(1));
  AssignGM(disks.GetTeam(2), managers.Find(2));
  AssignGM(disks.GetTeam(PersonsTeam), nullptr);
  AssignScout(disks.GetTeam(3), profiles.GetScout(profiles.GetScoutProfiles().Store("Glove first", {.Defense = 80})));
  RDraftRules rules = GetDraftRules(disks.GetLeague());
  rules.TimeLimit = TTimeLimit::DefaultPlayer;
  SetDraftRules(disks.GetLeague(), rules);
  TPickTrades trades(disks.GetLeague());
  trades.Trade(3, disks.GetTeam(9));
  trades.Apply(TChanges());
}

// The draft after its first rounds, at the person's turn.
struct TDraftUnderWay {
  explicit TDraftUnderWay(TStarterDisks& disks) : League(disks.GetLeague()) {
    PrepareNight(disks, Profiles);
    Draft.emplace(League, RDrafting{Changes, Profiles});
    for (int round = 1; round <= 6; ++round) {
      PlayComputersTurns(*Draft);
      Draft->BeginPersonsTurn();
      if (round == 6) break;
      if (round == 2) {
        Draft->PickFuturePlayer("John Smith");
      } else {
        while (Draft->IsPersonsTurn()) Draft->CountSecond(), Draft->ActAtTimeLimit();
      }
    }
  }

  TOrganization& League;
  TChanges Changes;
  TProfiles Profiles{platform::GetDataFolder()};
  std::optional<TPlayerDraft> Draft;
};

TShot::TCreate InDraft(std::function<QWidget*(TDraftUnderWay&)> create) {
  return OnDisks([create](TStarterDisks& disks) {
    const auto night = std::make_shared<TDraftUnderWay>(disks);
    QWidget* dialog = create(*night);
    KeepWith(*dialog, night);
    return dialog;
  });
}

// The editor goes on with that draft, and `then` opens what is to be seen.
TShot::TCreate AtTurn(std::function<void(TOrganization&, TPelsoniForm&)> then) {
  return InEditor([then](TStarterDisks& disks, TPelsoniForm& window) {
    TDraftUnderWay(disks).Profiles.SaveProfiles();
    TReplies replies;
    for (const char* title : {"Confirm", "Save Changes?"}) replies.Set(title, Qt::Key_Y);
    window.OpenOrganization(disks.GetLeague());
    for (QAction* item : GetMenuItems(*window.menuBar())) {
      if (item->text() == "&Begin Player Draft") item->trigger();
    }
    RunUntil(
        [&] { return window.FindDraft(disks.GetLeague()) && window.FindDraft(disks.GetLeague())->IsPersonsTurn(); });
    TSampleEditor::Settle();
    then(disks.GetLeague(), window);
  });
}

void ShowPicksBesideTurn(TOrganization& league, TPelsoniForm& window) {
  QMdiArea& area = window.GetArea();
  QMdiSubWindow* turn = area.currentSubWindow();
  window.WMDspRptDrafted(league);
  area.currentSubWindow()->move(0, 0);
  turn->move(area.width() - turn->width(), 0);
  area.setActiveSubWindow(turn);
}

void ShowWaiverReport(TStarterDisks& disks, TPelsoniForm& window) {
  TDraftChoices moves;
  for (const int stage : {1, 2, 3}) {
    for (std::size_t place = 0; place < 3; ++place) {
      const TTeam& team = disks.GetTeam(place + stage);
      const bool isCut = stage == 1;
      moves.push_back({.Team = team.GetId(),
                       .Player = team.GetRoster().at(place),
                       .Round = stage,
                       .Pick = isCut ? 0 : static_cast<int>(place) + 1,
                       .GM = !isCut,
                       .Made = true,
                       .Cut = isCut});
    }
  }
  WriteSavedDraft(disks.GetLeague(), TDraftKind::Waiver, moves);
  window.WMDspRptWaiver(disks.GetLeague());
}

const TShot DraftShots[] = {
    {"draft-scout", InDraft([](auto& night) { return new TEditScoutDlg(night.Profiles, TProfileUse::Edit, 1); })},
    {"draft-gm", InDraft([](auto& night) { return new TEditGMDlg(night.Profiles, TProfileUse::Edit, 1); })},
    {"draft-choose-gm",
     InDraft([](auto& night) { return new TEditGMDlg(night.Profiles, TProfileUse::ChooseInTime, 0); })},
    {"draft-assign-scouts", InDraft([](auto& night) { return new TAssignScoutDlg(night.Profiles, night.League); })},
    {"draft-assign-gms", InDraft([](auto& night) { return new TAssignGMDlg(night.Profiles, night.League); })},
    {"draft-rules", InDraft([](auto& night) { return new TDraftRulesDlg(night.League); })},
    {"draft-waiver-rules", InDraft([](auto& night) { return new TWaiverRulesDlg(night.League, false); })},
    {"draft-order", InDraft([](TDraftUnderWay& night) {
       for (const std::size_t team : {4, 14, 15})
         SetDraftPosition(*night.League.GetTeams()[team], TDraftKind::Player, 0);
       return new TDraftTeamOrderDlg(night.League, TDraftKind::Player);
     })},
    {"draft-trade", InDraft([](auto& night) { return new TTradePicksDlg(night.League, night.Changes); })},
    {"draft-results", InDraft([](auto& night) { return new TEditPicksDlg(night.League, night.Changes); })},
    {"draft-gm-suggests", InDraft([](auto& night) { return new TTimedGMPickDlg(*night.Draft); })},
    {"draft-turn", AtTurn([](TOrganization&, TPelsoniForm&) {})},
    {"draft-organization",
     AtTurn([](TOrganization& league, TPelsoniForm& window) { window.OpenOrganization(league); })},
    {"draft-report", AtTurn([](TOrganization& league, TPelsoniForm& window) { window.WMDspRptDrafted(league); })},
    {"draft-night", AtTurn(ShowPicksBesideTurn)},
    {"draft-waiver-report", InEditor(ShowWaiverReport)},
};

}  // namespace
