#pragma once

#include <stdexcept>

#include "storage/season/Schedule.h"

// The limits on every change of a schedule, no matter who makes it.
namespace season {

// A change that can't be made. The message tells the user why; the schedule is as it was.
class EScheduleError : public std::runtime_error {
public:
  using std::runtime_error::runtime_error;
};

// The names of boxscore files have three digits for a day, and for a team's game.
inline constexpr int LastScheduleDay = 999, MostTeamGames = 999;

// Both throw an EScheduleError.
void CheckScheduleDay(int day);
void CheckMoreGames(const storage::TSchedule& schedule, storage::TComponentId team, int more);

constexpr int CountGames(storage::TGameKind kind) {
  return kind == storage::TGameKind::DoubleHeader ? 2 : 1;
}

// Such a game stays in the schedule: the statistics have it, or will.
inline bool HasBegun(const storage::TGame& game) {
  return game.GetGameState(1) >= storage::TGameStatus::InProgress;
}

}  // namespace season
