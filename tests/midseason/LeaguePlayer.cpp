#include "tests/midseason/LeaguePlayer.h"

#include "game/league/LeagueGame.h"
#include "platform/Installation.h"

namespace midseason {

namespace fs = std::filesystem;

void InstallLeagues(const fs::path& source) {
  const fs::path target = platform::GetDataFolder();
  for (const char* pattern : {"*.WDD", "Config Files"}) {
    for (const std::string& folder : platform::FindFiles(source, pattern)) {
      fs::copy(source / folder, target / folder, fs::copy_options::recursive);
    }
  }
  for (const char* folder : {"Managers", "BallParks", "Field Effects"}) {
    if (fs::exists(source / folder) && !fs::exists(target / folder))
      fs::create_directory_symlink(fs::absolute(source / folder), target / folder);
  }
}

void PlayToEnd(engine::TBaseballEngine& game, engine::TManagerLibrary& managers, platform::TNotices& notices,
               const std::string& name) {
  const auto isSetUp = [&game] { return game.GetState() == engine::TGameState::BeforeGame; };
  if (isSetUp()) game.ExecuteCommand(engine::TCommand::PlayGame);
  if (isSetUp()) throw std::runtime_error(name + " has an incomplete lineup.");
  engine::TManagerDriver driver(game, managers, notices);
  while (game.IsInProgress()) {
    if (!driver.Decide(game.GetDecidingSide())) throw std::runtime_error(name + " has a manager who fails.");
  }
}

TLeaguePlayer::TLeaguePlayer(const fs::path& installation, std::uint32_t seed, platform::TNotices& notices)
    : FNotices(notices),
      FTables(engine::TTables::LoadAnnouncerTables(installation / "Tables", notices)),
      FRandom(seed) {
  FGame.SetBroadcastStatistics(false);
}

season::RReportedGame TLeaguePlayer::Play(const storage::TGameListElement& game,
                                          const season::RAuthorizedGame& authorized) {
  FGame.ExecuteCommand(engine::TCommand::CancelGame);  // clears the field
  game::LoadLeagueGame(FGame, FDisks, game, authorized);
  PlayToEnd(FGame, FManagers, FNotices,
            "The game of team " + std::to_string(ToInt(game.HomeTeam)) + " on day " + std::to_string(game.Day));
  return game::MakeGameReport(FGame);
}

}  // namespace midseason
