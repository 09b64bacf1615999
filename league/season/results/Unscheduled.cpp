#include "league/season/results/Unscheduled.h"

#include <stdexcept>

namespace season {

void AssignGame(storage::TSchedule& schedule, TGameResults& results, const storage::TUnscheduledGameListElement& game,
                int day, int gameOfDay) {
  storage::TOrganization& organization = schedule.GetOrganization();
  const storage::RGameReport& report = game.Report;
  const storage::TGame* scheduled = schedule.GetTeamGame(report.HomeTeam, day);
  if (!scheduled || scheduled->Visitors.Team != report.VisitingTeam ||
      scheduled->GetGameState(gameOfDay) != storage::TGameStatus::Ready) {
    throw std::runtime_error("The teams in " + game.File + " don't play each other on that day.");
  }
  const auto boxscore = LoadUnscheduledGame(organization, game.File);
  if (!boxscore || !IsFinal(report.Result.Status))
    throw std::runtime_error(game.File + " doesn't contain a finished game.");

  storage::TGame& assigned = *schedule.EditTeamGame(report.HomeTeam, day);
  assigned.EditGameHistory(gameOfDay).Result = report.Result;
  assigned.SetGameState(gameOfDay, report.Result.Status);
  SaveStandardBoxscore(organization, GetBoxscoreFileName(report.HomeTeam, day, gameOfDay), *boxscore);
  organization.GetFiles().Remove(game.File);
  if (day <= schedule.GetCurrentDay()) results.ApplyGameResult(report.HomeTeam, day, gameOfDay);
}

}  // namespace season
