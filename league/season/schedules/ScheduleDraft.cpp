#include "league/season/schedules/ScheduleDraft.h"

#include <algorithm>
#include <map>
#include <set>

#include "league/season/schedules/ScheduleLimits.h"

namespace season {

namespace {

enum class TWeekday { Saturday, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday };

TWeekday DayOfWeek(const storage::RDate& date) {
  constexpr int week = 7;
  constexpr storage::RDate saturday{.Day = 1, .Month = 1, .Year = 2000};
  return static_cast<TWeekday>((DaysBetween(saturday, date) % week + week) % week);
}

}  // namespace

bool TScheduleDraft::IsWeekend(int day, bool withFriday) const {
  const TWeekday weekday = DayOfWeek(AddDays(FStartDate, day));
  return weekday == TWeekday::Saturday || weekday == TWeekday::Sunday || (withFriday && weekday == TWeekday::Friday);
}

const std::vector<TScheduleDraft::RGame>& TScheduleDraft::GetGames(int day) const {
  static const std::vector<RGame> none;
  return day >= 0 && day < GetLength() ? FDays[static_cast<std::size_t>(day)] : none;
}

TScheduleDraft::RGame* TScheduleDraft::Find(storage::TComponentId team, int day) {
  if (day < 0 || day >= GetLength()) return nullptr;
  for (RGame& game : FDays[static_cast<std::size_t>(day)]) {
    if (game.Home == team || game.Visitors == team) return &game;
  }
  return nullptr;
}

void TScheduleDraft::Add(int day, const RGame& game) {
  if (day < 0 || Find(game.Home, day) || Find(game.Visitors, day)) return;
  if (day >= GetLength()) FDays.resize(static_cast<std::size_t>(day) + 1);
  FDays[static_cast<std::size_t>(day)].push_back(game);
}

void TScheduleDraft::Remove(storage::TComponentId team, int day) {
  const RGame* game = Find(team, day);
  if (!game) return;
  std::vector<RGame>& games = FDays[static_cast<std::size_t>(day)];
  games.erase(games.begin() + (game - games.data()));
}

void TScheduleDraft::CheckLimits(const storage::TSchedule& schedule) const {
  std::map<storage::TComponentId, int> more;
  std::set<const storage::TGame*> replaced;
  for (int day = 0; day < GetLength(); ++day) {
    for (const RGame& game : GetGames(day)) {
      CheckScheduleDay(day);
      for (const storage::TComponentId team : {game.Home, game.Visitors}) {
        more[team] += CountGames(game.Kind);
        if (const storage::TGame* old = schedule.GetTeamGame(team, day)) replaced.insert(old);
      }
    }
  }
  for (const storage::TGame* old : replaced) {
    for (const storage::TComponentId team : {old->Home.Team, old->Visitors.Team}) more[team] -= CountGames(old->Kind);
  }
  for (const auto& [team, games] : more) CheckMoreGames(schedule, team, games);
}

void TScheduleDraft::AddTo(storage::TSchedule& schedule) const {
  CheckLimits(schedule);
  for (int day = 0; day < GetLength(); ++day) {
    for (const RGame& game : GetGames(day)) {
      schedule.DeleteGame(game.Home, day);
      schedule.DeleteGame(game.Visitors, day);
      schedule.AddScheduledGame(day, game.Home, game.Kind, game.Visitors);
    }
  }
}

}  // namespace season
