#pragma once

#include <vector>

#include "platform/Random.h"
#include "storage/season/InjuryFile.h"

namespace storage {
class TBoxscore;
}  // namespace storage

namespace season {

// What a game has done to the players of both teams: their records of the injury management, and who was hurt.
struct RAfterGame {
  std::vector<storage::TPlayerAPMStatus> Records;
  std::vector<storage::tYTDInjuredPlayer> Injuries;
};

// Changes nothing. The schedule is played with injury management.
RAfterGame UpdateAfterGame(const storage::TSchedule& schedule, const storage::TBoxscore& boxscore, int day,
                           platform::TRandom& random);

}  // namespace season
