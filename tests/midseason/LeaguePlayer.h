#pragma once

#include <filesystem>
#include <string>

#include "engine/managers/ManagerDriver.h"
#include "engine/plays/Executor.h"
#include "league/season/play/Protocol.h"
#include "storage/disks/DataDisks.h"

namespace midseason {

// The data folder gets the settings, data disks and managers of another one.
void InstallLeagues(const std::filesystem::path& source);

// Computer managers play a game that is set up, whatever their mode. Throws when a lineup is incomplete, or one of them
// fails; the message begins with `name`.
void PlayToEnd(engine::TBaseballEngine& game, engine::TManagerLibrary& managers, platform::TNotices& notices,
               const std::string& name = "The game");

// What a game program does with a league's game, without a window. Computer managers play it, whatever their mode. The
// notices outlive it.
class TLeaguePlayer {
public:
  TLeaguePlayer(const std::filesystem::path& installation, std::uint32_t seed, platform::TNotices& notices);

  // Throws when a lineup is incomplete, or a manager fails.
  season::RReportedGame Play(const storage::TGameListElement& game, const season::RAuthorizedGame& authorized);

private:
  platform::TNotices& FNotices;
  storage::TBaseballProfile FProfile;
  storage::TDataDiskCollection FDisks{FProfile};
  engine::TTables FTables;
  platform::TRandom FRandom;
  engine::TBaseballEngineExecutor FGame{FTables, FRandom, FNotices};
  engine::TManagerLibrary FManagers;
};

}  // namespace midseason
