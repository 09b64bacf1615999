#include "league/app/unscheduled/PlaceGames.h"

#include "league/season/results/Unscheduled.h"
#include "league/season/schedules/ScheduleLimits.h"

namespace league {

void AddUnscheduledGames(storage::TSchedule& schedule, season::TGameResults& results, TGamesToPlace games, int day) {
  for (const storage::TUnscheduledGameListElement& game : games) {
    const storage::RGameReport& report = game.Report;
    season::CheckScheduleDay(day);
    for (const auto team : {report.HomeTeam, report.VisitingTeam}) season::CheckMoreGames(schedule, team, 1);
    const bool isAtNight = report.Result.Kind == static_cast<int>(storage::TGameKind::Night);
    const storage::TGameKind kind = isAtNight ? storage::TGameKind::Night : storage::TGameKind::Day;
    if (!schedule.AddScheduledGame(day, report.HomeTeam, kind, report.VisitingTeam)) {
      throw season::EScheduleError("A team of " + game.File +
                                   " is no longer in the organization, or already plays that day.");
    }
    try {
      season::AssignGame(schedule, results, game, day, 1);
    } catch (...) {
      schedule.DeleteGame(report.HomeTeam, day);
      throw;
    }
    ++day;
  }
}

std::vector<ROpenGame> FindOpenGames(const storage::TSchedule& schedule, const storage::RGameReport& teams,
                                     int firstDay) {
  std::vector<ROpenGame> open;
  for (int day = firstDay;; ++day) {
    const storage::TGame* game = schedule.GetTeamGame(teams.HomeTeam, day);
    if (!game || game->Home.Team != teams.HomeTeam || game->Visitors.Team != teams.VisitingTeam) return open;
    for (int gameOfDay = 1; gameOfDay <= season::CountGames(game->Kind); ++gameOfDay) {
      if (!IsFinal(game->GetGameState(gameOfDay))) {
        open.push_back({day, gameOfDay});
      } else if (day > firstDay) {
        return open;
      }
    }
  }
}

void AssignUnscheduledGames(storage::TSchedule& schedule, season::TGameResults& results, TGamesToPlace games,
                            int firstDay) {
  if (games.empty()) return;
  const std::vector<ROpenGame> open = FindOpenGames(schedule, games.front().Report, firstDay);
  for (std::size_t i = 0; i < std::min(games.size(), open.size()); ++i) {
    season::AssignGame(schedule, results, games[i], open[i].Day, open[i].GameOfDay);
  }
}

}  // namespace league
