#pragma once

#include <optional>
#include <vector>

#include "storage/season/Schedule.h"

// Games that were rained out or ended in a tie, and how they are made up.
namespace season {

struct RPostponedGame {
  int Day = 0, GameOfDay = 1;
  storage::TComponentId Home = storage::TComponentId::None, Visitors = storage::TComponentId::None;
  bool IsOfDoubleheader = false;
  std::optional<int> MakeUpDay;
};

std::vector<RPostponedGame> GetPostponedGames(const storage::TSchedule& schedule);  // by day, then by home team

std::ptrdiff_t CountUndatedGames(const storage::TSchedule& schedule);  // postponed ones without a make-up day

// Of a team's games on a day, the first postponed one without a make-up day, or the last one with one if there is none.
std::optional<RPostponedGame> FindPostponedGame(const storage::TSchedule& schedule, storage::TComponentId team,
                                                int day);

struct RMakeUpDate {
  // A free day, or one on which the two teams have a single game at the place of one of them.
  enum class TKind { NoGame, AtHome, Away };

  int Day = 0;
  TKind Kind = TKind::NoGame;
  bool operator==(const RMakeUpDate&) const = default;
};

// The days for a make-up game, from the current one on. When none is free for both teams, two after the season follow.
std::vector<RMakeUpDate> GetMakeUpDates(const storage::TSchedule& schedule, const RPostponedGame& game);

// Puts the make-up game on one of these dates. Throws an EScheduleError when the season would be too long.
void ScheduleGame(storage::TSchedule& schedule, const RPostponedGame& game, const RMakeUpDate& date);

}  // namespace season
