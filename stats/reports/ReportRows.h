#pragma once

#include <map>
#include <memory>
#include <vector>

#include "reports/statistics/entities/ReportEntityStatsComponent.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "reports/statistics/entities/TeamOfRecord.h"
#include "storage/season/OrgStats.h"

namespace stats {

// A player's season with the teams of a component.
class TPlayerRow final : public statistics::TReportEntityStatsPlayer {
public:
  TPlayerRow(RSources sources, ROptions options, int teamGames);

  // By the games that his team has played, and the position that the row is about.
  bool IsQualified(statistics::TStatId id) const;

private:
  int FTeamGames;
};

using TTeamRow = statistics::TReportEntityStatsComponent;
using TPlayerRows = std::vector<std::unique_ptr<TPlayerRow>>;
using TTeamRows = std::vector<std::unique_ptr<TTeamRow>>;

// What a row sums up. A player or team without such a record gets no row.
struct RRowSource {
  enum class TKind { Batting, Pitching, Relief, ReliefOnly, Fielding, Everything };
  TKind Kind = TKind::Everything;
  int Position = 0;  // of fielding: 1 to 9 or statistics::Outfield; 0: all
};

using statistics::TTeamSearch;

// Gathers the rows of a report from the season's statistics. The component outlives it and the rows.
class TRowGatherer {
public:
  explicit TRowGatherer(const storage::TBBComponent& component, TTeamSearch search = TTeamSearch::Nowhere);

  TPlayerRows GatherPlayers(RRowSource source) const;  // in the order of the data disk
  TTeamRows GatherMembers(const std::vector<storage::TBBComponent*>& members, RRowSource source = {}) const;
  TTeamRows GatherTeams(RRowSource source = {}) const;
  std::unique_ptr<TTeamRow> MakeTotals(RRowSource source = {}) const;
  std::unique_ptr<TTeamRow> MakeRunsRow(const storage::TBBComponent& component, statistics::TRunsRow runs) const;

private:
  std::unique_ptr<TTeamRow> MakeRow(const storage::TBBComponent& component, RRowSource source, bool isMember,
                                    statistics::TRunsRow runs = statistics::TRunsRow::Own) const;
  void BuildLeagueERATable();
  double TeamLeagueERA(const storage::TBBComponent* team) const;  // without a league the organization's
  double ComponentLeagueERA(const storage::TBBComponent& component) const;

  const storage::TBBComponent& FComponent;
  statistics::TTeamsOfRecord FTeams;
  std::map<const storage::TBBComponent*, double> FLeagueERAs;  // null: of the whole organization
};

}  // namespace stats
