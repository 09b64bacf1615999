#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "platform/Random.h"
#include "storage/season/InjuryFile.h"

namespace storage {
class TBoxscore;
class TTeam;
}  // namespace storage

namespace season {

// What a game has done to the players of both teams: their records of the injury management, and who was hurt.
struct RAfterGame {
  std::vector<storage::TPlayerAPMStatus> Records;
  std::vector<storage::tYTDInjuredPlayer> Injuries;
};

// A player's record can't be read. The message says why.
struct EAimUpdateError : std::runtime_error {
  EAimUpdateError(const storage::TPlayer& player, const std::exception& cause);
  std::string Player;
};

// Changes nothing. The schedule is played with injury management.
RAfterGame UpdateAfterGame(const storage::TSchedule& schedule, const storage::TBoxscore& boxscore, int day,
                           platform::TRandom& random);

// The team under which a player's injuries are listed: his first one in the organization, otherwise in its farm,
// otherwise none.
const storage::TTeam* FindTeamOfPlayer(const storage::TOrganization& organization, storage::TPlayerId player);

}  // namespace season
