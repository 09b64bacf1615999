#pragma once

#include <array>
#include <string>
#include <vector>

#include "storage/season/Schedule.h"

// A team's home games of one week, as the user sets them by hand.
namespace season {

// What a team does on a day. The games have the numbers of their TGameKind.
enum class TDayKind { Rest, Afternoon, Evening, Doubleheader };

struct RScheduleWeek {
  static constexpr int Days = 7;

  storage::TComponentId Home = storage::TComponentId::None;
  int FirstDay = 0;
  storage::TComponentId Visitor = storage::TComponentId::None;
  std::array<bool, Days> DayEnabled{};  // not where the team is away, has another guest, or has played
  std::array<TDayKind, Days> DayKind{};

  bool HasGames() const;  // on an enabled day
};

// The visitor is the one of the first day.
RScheduleWeek GetScheduleWeek(const storage::TSchedule& schedule, storage::TComponentId home, int firstDay);

// The teams that may play the home team and are free on all days with a game, and the week's own visitor; by name.
std::vector<const storage::TTeam*> GetPossibleVisitors(const storage::TSchedule& schedule, const RScheduleWeek& week);

// Returns a sentence for each day that had to stay as it was.
std::vector<std::string> SetScheduleWeek(storage::TSchedule& schedule, const RScheduleWeek& week);

}  // namespace season
