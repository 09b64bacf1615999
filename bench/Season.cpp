#include "bench/Season.h"

#include <cstdio>
#include <filesystem>

#include "engine/DefaultManager.h"
#include "storage/Boxscore.h"
#include "storage/InjuryFile.h"
#include "storage/Organization.h"
#include "storage/SaveDataDisk.h"
#include "storage/Statistics.h"

namespace bench {

namespace fs = std::filesystem;

using engine::TGameEvent;
using storage::TSide;

namespace {

// The installation's league and managers become those of the test's home.
fs::path PrepareLeague() {
  const fs::path folder = platform::GetDataFolder();
  fs::copy(INSTALLATION "/Halcyon.WDD", folder / "Halcyon.WDD", fs::copy_options::recursive);
  fs::create_directory_symlink(INSTALLATION "/Managers", folder / "Managers");
  return folder;
}

// What injury management notes of a player after a game: enough to have tired and injured ones.
void NoteGame(storage::TAPMManager& manager, const storage::TBoxscoreElement& element, int day) {
  const storage::RPlayerGameRecord& line = element.Stats->Now.Record;
  storage::TPlayerAPMStatus record = manager.GetPlayerStatus(*element.Player, storage::TAimRecordKind::Current);
  record.LastGameDay = static_cast<std::int16_t>(day);
  ++record.GamesPlayed;
  ++record.ConsecutiveGames;
  record.PlateAppearances += line.AtBats + line.Walks;
  record.LastPitchingRole = static_cast<std::uint8_t>(element.Stats->PitchingRole());
  const int rested = element.Status->Condition ? element.Status->Condition->Pitcher.Readiness : 0;
  record.Readiness = static_cast<std::int8_t>(rested - line.BattersFaced);
  record.AllowanceUsed += line.BattersFaced;
  if (element.Status->Role == storage::TRole::Injured) {
    record.Restriction = storage::TRestriction::Injured;
    record.RestrictionLength = static_cast<std::int16_t>(element.Status->Value);
    record.RestrictionEnd = static_cast<std::int16_t>(day + element.Status->Value);
  }
  manager.SaveStatus(record);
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
  while (FLeague.GetDay(FNextGame) < days) {
    PlayOn();
    AddGameToSeason();
  }
  storage::SaveDataDisk(GetOrganization().GetDataDisk());
  FGame.SetObserver(this);  // who listens to every game needs patience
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
  rules.InjuryRules = schedule.GetSeasonSettings().InjuryRules;
  FGame.SetRules(rules);
  FGame.SetPark({.Name = "Test Park", .Rating = 12, .WindStrength = 2, .WindWeights = {40, 60, 62}});
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    const storage::TTeam& team = *FGame.GetCard(side).GetTeam();
    if (schedule.IsAIMOn())
      FGame.EditCard(side).ApplyPlayerStatuses(schedule.GetTeamAIMStatuses(team, team.GetRosterPlayers(), day));
  }
  FGame.SetGameIdentity({.Date = schedule.GetDate(day),
                         .Kind = static_cast<int>(game.Kind),
                         .LeagueValueA = game.Visitors.Number,
                         .LeagueValueB = game.Home.Number});
  ++FNextGame;
  FGame.ExecuteCommand(engine::TCommand::PlayGame);
}

void TSeason::AddGameToSeason() {
  storage::TOrganization& organization = GetOrganization();
  storage::TSchedule& schedule = organization.GetSchedule();
  const unsigned number = FNextGame - 1;
  const int day = FLeague.GetDay(number);
  const storage::RGameResult result = FGame.GetGameResult();
  const storage::TBoxscore boxscore = FGame.CreateBoxscore();
  storage::AddGame(organization, boxscore);

  const storage::TComponentId home = FLeague.GetScheduledGame(number).Home.Team;
  storage::TGame& game = *schedule.EditTeamGame(home, day);
  game.SetGameState(1, result.Status);
  game.EditGameHistory(1).Result = result;
  game.EditGameHistory(1).Applied = true;
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    storage::TTeam& team = *organization.FindTeam(side == TSide::Home ? game.Home.Team : game.Visitors.Team);
    const int lead = result.Of(side).Runs - result.Of(Other(side)).Runs;
    if (storage::TAPMManager* manager = schedule.GetAPMManager()) {
      for (const auto& element : boxscore.Of(side).GetElements(storage::TTeamBoxscore::TOrder::Entry))
        NoteGame(*manager, element, day);
    }
    team.SetWinsLosses(team.GetRecord().Wins + (lead > 0), team.GetRecord().Losses + (lead < 0));
  }
  schedule.SetCurrentDay(day + 1);
}

void TSeason::Handle(const engine::RGameEvent& event) {
  FPlayByPlay.Handle(event);
  if (event.Kind == TGameEvent::BatterDone) ++FBatters;
}

void TSeason::Notify(platform::TNoticeKind, std::string_view caption, std::string_view text) {
  std::fprintf(stderr, "%s: %s\n", std::string(caption).c_str(), std::string(text).c_str());
}

}  // namespace bench
