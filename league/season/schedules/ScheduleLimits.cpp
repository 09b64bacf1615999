#include "league/season/schedules/ScheduleLimits.h"

#include <string>

#include "storage/teams/Organization.h"

namespace season {

void CheckScheduleDay(int day) {
  if (day <= LastScheduleDay) return;
  throw EScheduleError("A season must end within " + std::to_string(LastScheduleDay) + " days of its start date.");
}

void CheckMoreGames(const storage::TSchedule& schedule, storage::TComponentId team, int more) {
  if (more <= 0) return;
  int games = more;
  for (int day = schedule.GetSeasonLength() - 1; day >= 0; --day) {
    if (const storage::TGame* game = schedule.GetTeamGame(team, day)) games += CountGames(game->Kind);
  }
  if (games <= MostTeamGames) return;
  const storage::TTeam* found = schedule.GetOrganization().FindTeam(team);
  throw EScheduleError((found ? found->GetFullName() : "A team") + " would have " + std::to_string(games) +
                       " games. A season has at most " + std::to_string(MostTeamGames) + " for each team.");
}

}  // namespace season
