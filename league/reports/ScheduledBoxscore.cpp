#include "league/reports/ScheduledBoxscore.h"

#include "league/reports/ReportNewBoxscore.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/season/Schedule.h"

namespace reports {

std::optional<TReportShell> MakeScheduledBoxscore(const storage::TSchedule& schedule, storage::TComponentId team,
                                                  int day, int gameOfDay, TBoxscoreStyle style) {
  const storage::TOrganization& organization = schedule.GetOrganization();
  const storage::TGame* scheduled = schedule.GetTeamGame(team, day);
  if (!scheduled) return std::nullopt;
  const auto boxscore = LoadBoxscore(organization, GetBoxscoreFileName(scheduled->Home.Team, day, gameOfDay));
  if (!boxscore) return std::nullopt;

  TReportBoxscore::RGame game{.VisitorsNumber = scheduled->Visitors.Number + gameOfDay,
                              .HomeNumber = scheduled->Home.Number + gameOfDay};
  if (const storage::TGameHistory* history = scheduled->GetGameHistory(gameOfDay); history && history->Result) {
    game.Result = *history->Result;
    game.Date = schedule.GetDate(day);
  }
  const bool isLatest = game.HomeNumber == schedule.GetGamesPlayed(scheduled->Home.Team) &&
                        game.VisitorsNumber == schedule.GetGamesPlayed(scheduled->Visitors.Team);
  if (isLatest) game.Season = &organization;
  if (style == TBoxscoreStyle::Newspaper) return TReportNewBoxscore(*boxscore, game, organization);
  return TReportBoxscore(*boxscore, game);
}

}  // namespace reports
