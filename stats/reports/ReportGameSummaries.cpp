#include "stats/reports/ReportGameSummaries.h"

#include <algorithm>
#include <chrono>
#include <set>

#include "reports/statistics/entities/ReportEntitySpecialGame.h"
#include "stats/reports/StatsTable.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace stats {

using enum statistics::TStatId;
using reports::Blue, reports::Red;
using storage::TSide;

namespace {

using TGameRow = statistics::tSpecialGameSummaryStatsEntity;
using TGameRows = std::vector<std::unique_ptr<TGameRow>>;

const storage::RGameResult* FindResult(const storage::TGame& game, int gameOfDay) {
  const storage::TGameHistory* history = game.GetGameHistory(gameOfDay);
  const bool isOver = IsFinal(game.GetGameState(gameOfDay));
  return isOver && history && history->Applied && history->Result ? &*history->Result : nullptr;
}

// The games of a single team are seen from its side.
TGameRows GatherGames(const storage::TBBComponent& component) {
  const storage::TOrganization& organization = component.GetOrganization();
  const storage::TSchedule& schedule = organization.GetSchedule();
  const auto teams = component.CreateComponentList(storage::TComponentKind::Team);
  TGameRows rows;
  const int lastDay = schedule.GetCurrentDay() + storage::TSchedule::LeaguePlaySpan;
  for (int day = std::min(lastDay, schedule.GetSeasonLength()); day >= 0; --day) {
    std::set<const storage::TGame*> taken;
    for (const storage::TBBComponent* team : teams) {
      const storage::TGame* game = schedule.GetTeamGame(team->GetId(), day);
      if (!game || !taken.insert(game).second) continue;
      const TGameRow::RTeam visitors = {organization.FindTeam(game->Visitors.Team), game->Visitors.Number};
      const TGameRow::RTeam home = {organization.FindTeam(game->Home.Team), game->Home.Number};
      const TSide side = teams.size() > 1 ? TSide::None : game->IsAway(team->GetId()) ? TSide::Visitors : TSide::Home;
      for (const int gameOfDay : {2, 1}) {
        const storage::RGameResult* result = FindResult(*game, gameOfDay);
        if (!result || !visitors.Component || !home.Component) continue;
        rows.push_back(std::make_unique<TGameRow>(*result, side, schedule.GetDate(day), visitors, home));
      }
    }
  }
  return rows;
}

std::chrono::seconds GetElapsedTime(const std::unique_ptr<TGameRow>& game) {
  using namespace std::chrono;
  const storage::RGameResult& result = game->GetResult();
  const storage::RTime &start = result.StartTime, &end = result.EndTime;
  return days(DaysBetween(result.StartDate, result.EndDate)) + hours(end.Hour - start.Hour) +
         minutes(end.Minute - start.Minute) + seconds(end.Second - start.Second);
}

// Dates and times can't be sorted by their texts: a date's begins with its month, and "45 sec" is less than "1:30m".
void SortGames(TGameRows& games, statistics::RSortOrder order) {
  if (order.Statistic == None) return;
  if (order.Statistic == aidgsrScheduleData) {
    if (!order.Descending) std::ranges::reverse(games);
    return;
  }
  if (order.Statistic == aidgsrElapsedTime) {
    std::ranges::stable_sort(
        games, [&](auto a, auto b) { return order.Descending ? a > b : a < b; }, GetElapsedTime);
    return;
  }
  for (const auto& game : games) game->TakeBest = order.Descending;
  statistics::TReportAttrSort({{{.Id = order.Statistic}, order.Descending}, {{.Id = aidgsrTeamID}}}).Sort(games);
}

TStatsTable MakeGameTable(const TGameRow& game) {
  TStatsTable table;
  table.AddText(aidgsrDateTime, WidthByPlace, Red);
  table.AddFigure({.Id = aidgsrGameNumber}, Blue, WidthByPlace);
  table.AddText(colBlank, 1);
  table.AddNames("Team", WidthByPlace);
  for (const auto id : {aidgsrRuns, aidgsrHits, aidgsrErrors, aidgsrInning})
    table.AddFigure({.Id = id}, Blue, WidthByPlace);
  table.AddFigure({.Id = aidgsrGameScore}, Red, WidthByPlace);
  table.AddText(colBlank, 1);
  for (const auto id : {aidgsrStartPitcher, aidgsrWLPitcher, aidgsrSavePitcher}) table.AddText(id, WidthByPlace);
  table.AddHeadings();
  table.AddRow(game.GetLine(TSide::Visitors));
  table.AddRow(game.GetLine(TSide::Home));
  return table;
}

}  // namespace

tGameSummariesReport::tGameSummariesReport(const storage::TBBComponent& component, statistics::RSortOrder order)
    : TReportShell(GetReportTitle(component, "Game Summaries")) {
  constexpr std::size_t enough = 200;
  TGameRows games = GatherGames(component);
  SortGames(games, order);
  std::size_t shown = std::min(enough, games.size());
  while (shown < games.size() && games[shown]->GetDate() == games[shown - 1]->GetDate()) ++shown;

  const bool isSorted = order.Statistic != None;
  const std::string part = shown == games.size() ? "" : isSorted ? "Top " : "Last ";
  Add(reports::MakeBanner(part + CountText(shown, "Game") + " Played", Blue));
  if (isSorted) Add(MakeSortTitle("Games", "Team Name", order, Blue));
  for (std::size_t index = 0; index < shown; ++index) MakeGameTable(*games[index]).MoveTo(*this);
}

}  // namespace stats
