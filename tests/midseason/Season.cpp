#include "tests/midseason/Season.h"

#include <cstdio>
#include <filesystem>

#include "engine/managers/DefaultManager.h"
#include "league/season/results/GameResults.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/season/Boxscore.h"
#include "storage/teams/Organization.h"

namespace midseason {

namespace fs = std::filesystem;

using engine::TGameEvent;

namespace {

// The installation's league and managers become those of the test's home.
fs::path PrepareLeague() {
  const fs::path folder = platform::GetDataFolder();
  fs::copy(INSTALLATION "/Halcyon.WDD", folder / "Halcyon.WDD", fs::copy_options::recursive);
  fs::create_directory_symlink(INSTALLATION "/Managers", folder / "Managers");
  return folder;
}

}  // namespace

TSeason::TSeason(int days, storage::TInjuryRules injuryRules)
    : FLeague(PrepareLeague()),
      FTables(engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", *this)),
      FSymbols(playbyplay::LoadAnnouncerSymbols(INSTALLATION "/Audio", *this)),
      FGame(FTables, FRandom, *this),
      FPlayByPlay({FGame, FSymbols, FAnnouncersRandom, *this}) {
  storage::TSchedule& schedule = GetOrganization().GetSchedule();
  storage::RSeasonSettings settings = schedule.GetSeasonSettings();
  settings.InjuryRules = injuryRules;
  schedule.SetSeasonSettings(settings);
  while (FNextGame < FLeague.GetGameCount() && FLeague.GetDay(FNextGame) < days) {
    PlayOn();
    AddResult();
  }
  storage::SaveDataDisk(GetOrganization().GetDataDisk());
  FGame.SetObserver(this);  // listening to every game takes patience
}

void TSeason::PlayOn(int batters) {
  FBatters = 0;
  if (!FGame.IsInProgress()) SetUpGame();
  engine::TManagerDriver driver(FGame, FManagers, *this);
  while (FGame.IsInProgress() && FBatters < batters) {
    if (!driver.Decide(FGame.GetDecidingSide())) throw std::runtime_error("A computer manager has failed.");
  }
}

void TSeason::SetUpGame() {
  if (FGame.GetState() == engine::TGameState::GameOver) FGame.ExecuteCommand(engine::TCommand::CancelGame);
  FLeague.SetUpGame(FGame, FNextGame);
  const storage::TSchedule& schedule = FLeague.GetSchedule();
  const storage::TGame& game = FLeague.GetScheduledGame(FNextGame);
  const int day = FLeague.GetDay(FNextGame);
  storage::TRules rules = FGame.GetRules();
  rules.BallparkEffects = true;
  FGame.SetRules(rules);
  FGame.SetPark({.Name = "Test Park", .Rating = 12, .WindStrength = 2, .WindWeights = {40, 60, 62}});
  FGame.SetGameIdentity({.Date = schedule.GetDate(day),
                         .Kind = static_cast<int>(game.Kind),
                         .LeagueValueA = game.Visitors.Number,
                         .LeagueValueB = game.Home.Number});
  ++FNextGame;
  FGame.ExecuteCommand(engine::TCommand::PlayGame);
  if (!FGame.IsInProgress()) throw std::runtime_error("A game can't begin: somebody is missing in a lineup.");
}

void TSeason::AddGameToSeason() {
  AddResult();
  storage::SaveDataDisk(GetOrganization().GetDataDisk());
}

void TSeason::AddResult() {
  const unsigned number = FNextGame - 1;
  const int day = FLeague.GetDay(number);
  storage::TSchedule& schedule = GetOrganization().GetSchedule();
  season::TGameResults(schedule, season::UsualCutoffs, FRandom, *this)
      .FinishGame(FLeague.GetScheduledGame(number).Home.Team, day, 1, FGame.GetGameResult(), FGame.CreateBoxscore());
  schedule.SetCurrentDay(day + 1);
}

void TSeason::Handle(const engine::RGameEvent& event) {
  FPlayByPlay.Handle(event);
  if (event.Kind == TGameEvent::BatterDone) ++FBatters;
}

void TSeason::Notify(platform::TNoticeKind, std::string_view caption, std::string_view text) {
  std::fprintf(stderr, "%s: %s\n", std::string(caption).c_str(), std::string(text).c_str());
}

}  // namespace midseason
