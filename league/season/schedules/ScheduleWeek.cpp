#include "league/season/schedules/ScheduleWeek.h"

#include <algorithm>

#include "league/season/schedules/ScheduleLimits.h"
#include "platform/Text.h"
#include "storage/teams/Organization.h"

namespace season {

using storage::TComponentId;
using storage::TGame;
using storage::TGameKind;

namespace {

TDayKind GetDayKind(const TGame* game) {
  if (!game) return TDayKind::Rest;
  return game->Kind == TGameKind::MakeUp ? TDayKind::Afternoon : static_cast<TDayKind>(game->Kind);
}

bool IsSingleGame(TDayKind kind) {
  return kind == TDayKind::Afternoon || kind == TDayKind::Evening;
}

// The game keeps its rules and lineups, and its new time also outlasts a reset.
void SetTimeOfDay(storage::TSchedule& schedule, TComponentId home, int day, TGameKind kind) {
  schedule.SetGameKind(home, day, kind);
  TGame& game = *schedule.EditTeamGame(home, day);
  if (game.GetGameHistory(1) && game.GetScheduledKind() != TGameKind::MakeUp) game.EditGameHistory(1).Kind = kind;
}

// The user's choices for a single game stay when it becomes the first of a doubleheader, and the other way round.
void KeepFirstGame(const TGame& before, TGame& game) {
  game.Rules[0] = before.Rules[0];
  for (const auto side : {&TGame::Home, &TGame::Visitors}) {
    (game.*side).Managers[0] = (before.*side).Managers[0];
    (game.*side).Lineups[0] = (before.*side).Lineups[0];
  }
}

// Throws an EScheduleError whose message goes on from "was not changed".
void CheckNewGame(const storage::TSchedule& schedule, const RScheduleWeek& week, int day, TGameKind kind) {
  const storage::TTeam* visitor = schedule.GetOrganization().FindTeam(week.Visitor);
  if (!visitor) throw EScheduleError(" because it has no visiting team.");
  const TGame* old = schedule.GetTeamGame(week.Home, day);
  const TGame* visitorsGame = schedule.GetTeamGame(week.Visitor, day);
  if (visitorsGame && visitorsGame != old) {
    throw EScheduleError(" because " + visitor->GetFullName() + " has another game on that day.");
  }
  try {
    CheckScheduleDay(day);
    CheckMoreGames(schedule, week.Home, CountGames(kind) - (old ? CountGames(old->Kind) : 0));
    CheckMoreGames(schedule, week.Visitor, CountGames(kind) - (visitorsGame ? CountGames(old->Kind) : 0));
  } catch (const EScheduleError& error) {
    throw EScheduleError(std::string(". ") + error.what());
  }
}

void SetWeekDay(storage::TSchedule& schedule, const RScheduleWeek& week, int day, TDayKind wanted) {
  const TGame* old = schedule.GetTeamGame(week.Home, day);
  const bool isSameVisitor = old && old->Visitors.Team == week.Visitor;
  if (GetDayKind(old) == wanted && (isSameVisitor || !old)) return;
  if (old && HasBegun(*old)) throw EScheduleError(" because it has been played.");
  const auto kind = static_cast<TGameKind>(wanted);
  if (isSameVisitor && IsSingleGame(GetDayKind(old)) && IsSingleGame(wanted)) {
    return SetTimeOfDay(schedule, week.Home, day, kind);
  }
  if (old && !old->HasNoMakeUpGame()) throw EScheduleError(" because it contains a rescheduled game.");
  if (wanted != TDayKind::Rest) CheckNewGame(schedule, week, day, kind);
  const TGame before = old ? *old : TGame();
  schedule.DeleteGame(week.Home, day);
  if (wanted == TDayKind::Rest) return;
  TGame* game = schedule.AddScheduledGame(day, week.Home, kind, week.Visitor);
  if (game && isSameVisitor) KeepFirstGame(before, *game);
}

}  // namespace

bool RScheduleWeek::HasGames() const {
  for (std::size_t i = 0; i < Days; ++i) {
    if (DayEnabled[i] && DayKind[i] != TDayKind::Rest) return true;
  }
  return false;
}

RScheduleWeek GetScheduleWeek(const storage::TSchedule& schedule, TComponentId home, int firstDay) {
  RScheduleWeek week{.Home = home, .FirstDay = firstDay};
  const TGame* first = schedule.GetTeamGame(home, firstDay);
  if (first && !first->IsAway(home)) week.Visitor = first->Visitors.Team;
  for (std::size_t i = 0; i < RScheduleWeek::Days; ++i) {
    const TGame* game = schedule.GetTeamGame(home, firstDay + static_cast<int>(i));
    week.DayEnabled[i] = !game || (game->Home.Team == home && game->Visitors.Team == week.Visitor && !HasBegun(*game));
    week.DayKind[i] = GetDayKind(game);
  }
  return week;
}

std::vector<const storage::TTeam*> GetPossibleVisitors(const storage::TSchedule& schedule, const RScheduleWeek& week) {
  const storage::TTeam* home = schedule.GetOrganization().FindTeam(week.Home);
  if (!home || !week.HasGames()) return {};
  std::vector<const storage::TTeam*> teams;
  for (const auto& team : schedule.GetOrganization().GetTeams()) {
    if (team.get() != home) teams.push_back(team.get());
  }
  for (std::size_t i = 0; i < RScheduleWeek::Days; ++i) {
    if (!week.DayEnabled[i] || week.DayKind[i] == TDayKind::Rest) continue;
    const auto idle = schedule.GetIdleTeams(week.FirstDay + static_cast<int>(i), home->GetConference());
    std::erase_if(teams, [&](const storage::TTeam* team) {
      return team->GetId() != week.Visitor && std::ranges::find(idle, team) == idle.end();
    });
  }
  std::ranges::stable_sort(teams, {},
                           [](const storage::TTeam* team) { return platform::ToUpper(team->GetFullName()); });
  return teams;
}

std::vector<std::string> SetScheduleWeek(storage::TSchedule& schedule, const RScheduleWeek& week) {
  std::vector<std::string> refusals;
  for (std::size_t i = 0; i < RScheduleWeek::Days; ++i) {
    const int day = week.FirstDay + static_cast<int>(i);
    try {
      if (week.DayEnabled[i]) SetWeekDay(schedule, week, day, week.DayKind[i]);
    } catch (const EScheduleError& reason) {
      refusals.push_back("The game on " + MonthDayYearText(schedule.GetDate(day), false) + " was not changed" +
                         reason.what());
    }
  }
  return refusals;
}

}  // namespace season
