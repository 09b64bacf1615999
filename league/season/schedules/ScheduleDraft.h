#pragma once

#include <vector>

#include "storage/season/Schedule.h"

namespace season {

// Games that are to go into a schedule, all of them or none. Days are the schedule's, from 0.
class TScheduleDraft {
public:
  struct RGame {
    storage::TComponentId Home, Visitors;
    storage::TGameKind Kind;
  };

  explicit TScheduleDraft(storage::RDate startDate) : FStartDate(startDate) {}

  bool IsWeekend(int day, bool withFriday) const;
  int GetLength() const { return static_cast<int>(FDays.size()); }  // no games on this day or later
  const std::vector<RGame>& GetGames(int day) const;
  RGame* Find(storage::TComponentId team, int day);

  void Add(int day, const RGame& game);  // ignored if one of its teams plays on that day
  void Remove(storage::TComponentId team, int day);

  // The games replace those that their teams have on the same days. Throws an EScheduleError if the season would be too
  // long.
  void AddTo(storage::TSchedule& schedule) const;

private:
  void CheckLimits(const storage::TSchedule& schedule) const;

  storage::RDate FStartDate;
  std::vector<std::vector<RGame>> FDays;
};

}  // namespace season
