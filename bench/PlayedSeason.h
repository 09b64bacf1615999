#pragma once

#include <chrono>
#include <filesystem>

#include "engine/game/Engine.h"
#include "league/season/results/GameResults.h"

namespace bench {

// Copies the data disks of a folder to another one and gives the first league a schedule of at least so many games.
void PrepareSeason(const std::filesystem::path& source, const std::filesystem::path& target, int games);

// Keeps the results of a league's games: after each one, everything that it has changed is saved.
class TPlayedSeason {
public:
  TPlayedSeason(storage::TSchedule& schedule, platform::TRandom& random, platform::TNotices& notices);

  void FinishGame(const engine::TBaseballEngine& game);  // one of the current day
  void Print() const;                                    // how long that took

private:
  using TSeconds = std::chrono::duration<double>;

  storage::TSchedule& FSchedule;
  season::TGameResults FResults;
  int FGames = 0;
  TSeconds FApplying{}, FSaving{};
};

// Reads the first league of a folder, adds its statistics up and throws when they don't agree: runs scored and allowed,
// wins and losses, the players' sums and their teams'.
void CheckSeason(const std::filesystem::path& dataFolder);

}  // namespace bench
