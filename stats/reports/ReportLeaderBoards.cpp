#include "stats/reports/ReportLeaderBoards.h"

#include <algorithm>

#include "reports/statistics/entities/ReportEntityStandings.h"
#include "stats/reports/Leaders.h"
#include "stats/reports/ReportRows.h"
#include "stats/reports/StatsTable.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace stats {

using enum statistics::TStatId;
using statistics::TStatId;
using storage::TBBComponent;

namespace {

using statistics::RankingKey, statistics::TieBreakKey;

struct RBoardKind {
  const char* Title;
  reports::TColor Color;
  RRowSource::TKind Source;
};

const RBoardKind& GetBoardKind(const RLeaderBoard& board) {
  using enum RRowSource::TKind;
  constexpr reports::TColor slate = storage::MakeColor(60, 70, 66);
  static constexpr RBoardKind kinds[] = {{"Batting Leaders", reports::Blue, Batting},
                                         {"Baserunning Leaders", reports::Blue, Batting},
                                         {"Pitching Leaders", reports::Red, Pitching},
                                         {"Starting Pitching Leaders", reports::Red, Pitching},
                                         {"Relief Pitching Leaders", reports::Red, Pitching},
                                         {"Fielding Leaders", reports::Green, Fielding},
                                         {"Team Leaders", slate, Everything}};
  return kinds[static_cast<int>(board.Category)];
}

RRowSource GetBoardSource(const RLeaderBoard& board) {
  return {GetBoardKind(board).Source, board.Category == TBoardCategory::Fielding ? board.Position : 0};
}

std::vector<statistics::TReportAttrSort::RKey> GetBoardKeys(const RLeaderBoard& board) {
  constexpr TStatId playersGames[] = {aidbG, aidfG, aidpG, aidspG, aidrpG};
  auto keys = statistics::GetSortKeys({board.Statistic, board.Highest});
  if (board.Teams && std::ranges::count(playersGames, keys[TieBreakKey].Def.Id) > 0) keys[TieBreakKey].Def.Id = aidtsrG;
  if (board.Statistic == aidstnWildCardMagicNumberText) keys[RankingKey].Def.Id = aidstnWildCardMagicNumber;
  return keys;
}

template <class TRow>
void FillBoard(reports::TReportShell& report, const TBBComponent& component, const RLeaderBoard& board,
               const std::vector<std::unique_ptr<TRow>>& rows) {
  constexpr int nameWidth = 28, figureWidth = 10;
  const reports::TColor color = GetBoardKind(board).Color;
  const auto keys = GetBoardKeys(board);
  std::vector<const statistics::TReportEntity*> candidates;
  for (const auto& row : rows) candidates.push_back(row.get());
  const RLeaders leaders = FindLeaders(candidates, keys, static_cast<std::size_t>(board.Top));

  const std::string heading = GetLeaderHeading(board.Statistic, board.Highest, GetBoardSource(board).Position);
  report.SetTitle(GetReportTitle(component, GetBoardKind(board).Title));
  report.Add(reports::MakeBanner(LeaderCountText(leaders.Listed.size() + leaders.Tied, !board.Teams), color, 1));
  report.Add(reports::MakeBanner("   " + heading + "   ", color, 1));
  TStatsTable table;
  table.AddFigure({.Id = colRank}, color);
  table.AddText(colBlank, 1);
  table.AddNames("Name", nameWidth);
  if (!board.Teams) table.AddTeams(component);
  table.AddFigure({.Id = board.Statistic}, color, figureWidth);
  table.AddFigure(keys[TieBreakKey].Def, reports::Ink, figureWidth);
  table.AddHeadings();
  for (const RLeaders::REntry& entry : leaders.Listed) {
    TRow ranked = static_cast<const TRow&>(*entry.Row);
    ranked.RankNumber = entry.Rank;
    table.AddRow(ranked);
  }
  table.MoveTo(report);
  if (leaders.Tied > 0) report.Add(reports::MakeLine(TieText(leaders.Tied, leaders.CutOff, !board.Teams), color));
}

}  // namespace

tPlayerLeaderBoardReport::tPlayerLeaderBoardReport(const TBBComponent& component, const RLeaderBoard& board) {
  const TRowGatherer gatherer(component, TTeamSearch::OnItsFarm);
  TPlayerRows players;
  if (board.Category != TBoardCategory::Team) players = gatherer.GatherPlayers(GetBoardSource(board));
  std::erase_if(players, [&](const auto& player) { return !player->IsQualified(board.Statistic); });
  FillBoard(*this, component, board, players);
}

tTeamLeaderBoardReport::tTeamLeaderBoardReport(const TBBComponent& component, const RLeaderBoard& board) {
  if (board.Statistic <= aidtsrLongQS) {
    FillBoard(*this, component, board, TRowGatherer(component).GatherTeams(GetBoardSource(board)));
    return;
  }
  using statistics::TReportEntityStandings;
  const statistics::TOrganizationStandings standings(component.GetOrganization());
  const storage::TSchedule& schedule = component.GetOrganization().GetSchedule();
  std::vector<std::unique_ptr<TReportEntityStandings>> teams;
  for (const statistics::TStanding* standing : standings.ByWinLossPercent()) {
    if (!standing->Team() || !component.Contains(*standing->Team())) continue;
    if (board.Statistic == aidstnWildCardMagicNumberText && standing->WildCard.MagicNumber < 0)
      continue;  // it has none
    teams.push_back(std::make_unique<TReportEntityStandings>(
        *standing, TReportEntityStandings::RGames{schedule, schedule.GetSeasonLength()}));
  }
  FillBoard(*this, component, board, teams);
}

}  // namespace stats
