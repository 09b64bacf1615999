#include "game/reports/GameReports.h"
#include "game/reports/ui/GameReportWindows.h"
#include "reports/ui/ReportWindows.h"
#include "reports/ui/YoltCard.h"
#include "storage/settings/Profile.h"
#include "tests/midseason/Season.h"
#include "tools/shots/Shots.h"

namespace {

constexpr int Days = 20;

using game::TReportGameScript;
using reports::TReportPrinter;

// A window, and a league's game that it refers to.
using TOpen = std::function<std::unique_ptr<reports::TDisplayReportForm>(midseason::TSeason&, TReportPrinter&)>;

std::unique_ptr<QWidget> OpenInGame(int batters, const TOpen& open) {
  const auto season = std::make_shared<midseason::TSeason>(Days, storage::TInjuryRules::AllInjuries);
  season->PlayOn(batters);
  const auto printer = std::make_shared<TReportPrinter>();
  auto form = open(*season, *printer);
  KeepWith(*form, season, printer);
  form->OpenAt(nullptr);
  return form;
}

auto OpenBoxscore(midseason::TSeason& season, TReportPrinter& printer) {
  return std::make_unique<game::TDisplayReportBoxscoreForm>(season.GetGame(), printer);
}
const TShot Boxscore("boxscore", [] { return OpenInGame(45, OpenBoxscore); });
const TShot BoxscoreOver("boxscore-over", [] {
  return OpenInGame(INT_MAX, [](midseason::TSeason& season, TReportPrinter& printer) {
    season.AddGameToSeason();
    return OpenBoxscore(season, printer);
  });
});

TOpen OpenScript(TReportGameScript::TMode mode) {
  return [mode](midseason::TSeason& season, TReportPrinter& printer) {
    return std::make_unique<game::TDisplayReportGameScriptForm>(season.GetGame(), season.GetLines(), mode, 1, printer);
  };
}
const TShot Script("script", [] { return OpenInGame(45, OpenScript(TReportGameScript::TMode::Script)); });
const TShot Replay("replay", [] { return OpenInGame(45, OpenScript(TReportGameScript::TMode::InstantReplay)); });

TOpen OpenBench(game::TBenchReport kind) {
  return [kind](midseason::TSeason& season, TReportPrinter& printer) {
    return std::make_unique<game::TDisplayReportBenchAndBullpenForm>(season.GetGame(), kind, printer);
  };
}
const TShot Bullpen("bench-bullpen", [] { return OpenInGame(45, OpenBench(game::TBenchReport::DefensiveBullpen)); });
const TShot Bench("bench-fielders", [] { return OpenInGame(45, OpenBench(game::TBenchReport::DefensiveBench)); });
const TShot Batters("bench-batters", [] { return OpenInGame(45, OpenBench(game::TBenchReport::OffensiveBatters)); });
const TShot Runners("bench-runners", [] { return OpenInGame(45, OpenBench(game::TBenchReport::OffensiveRunners)); });

const TShot WhosePitching("who-pitches", [] {
  return OpenInGame(1, [](midseason::TSeason& season, TReportPrinter& printer) {
    return std::make_unique<game::TDisplayReportWhosePitchingForm>(season.GetGame(), storage::TSide::Home, printer);
  });
});

const TShot Ballpark("ballpark-report", [] {
  return OpenInGame(1, [](midseason::TSeason& season, TReportPrinter& printer) {
    const auto profile = std::make_shared<storage::TBaseballProfile>();
    const auto park = std::make_shared<storage::TFieldOptions>(*profile, profile->ReadString("BASEBALL", "Field"));
    auto form = std::make_unique<game::tDisplayBBFieldProps>(season.GetGame(), *park, printer);
    KeepWith(*form, profile, park);
    return form;
  });
});

std::unique_ptr<QWidget> OpenPlayer(int slot) {
  return OpenInGame(45, [slot](midseason::TSeason& season, TReportPrinter& printer) {
    const auto& game = season.GetGame();
    const auto& card = game.GetLineupCard(storage::TSide::Home);
    const storage::TPlayerId player = card.GetPlayer(card.GetSlotPlayer(slot))->GetId();
    return std::make_unique<reports::TDisplayReportPlayerForm>(
        [&game, player] { return game::FindPlayer(game, storage::TSide::Home, player); }, printer);
  });
}
const TShot Batter("player-batter", [] { return OpenPlayer(2); });
const TShot Pitcher("player-pitcher", [] { return OpenPlayer(9); });

std::unique_ptr<QWidget> OpenCard(int slot) {
  midseason::TSeason season(0);
  season.PlayOn(1);
  const auto& card = season.GetGame().GetLineupCard(storage::TSide::Home);
  return std::make_unique<reports::TfrmYoltCard>(*card.GetPlayer(card.GetSlotPlayer(slot)));
}
const TShot BattersCard("card-batter", [] { return OpenCard(2); });
const TShot PitchersCard("card-pitcher", [] { return OpenCard(9); });

const TShot Standings("standings", [] {
  return OpenInGame(1, [](midseason::TSeason& season, TReportPrinter& printer) {
    return std::make_unique<reports::TDisplayReportStandingsForm>(season.GetOrganization(), std::nullopt, printer);
  });
});

const TShot TeamStatus("team-status", [] {
  return OpenInGame(1, [](midseason::TSeason& season, TReportPrinter& printer) {
    const storage::TTeam& team = *season.GetOrganization().GetTeams().front();
    return std::make_unique<reports::TDisplayReportTeamAIMStatusForm>(team, printer);
  });
});

}  // namespace
