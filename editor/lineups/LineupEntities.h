#pragma once

#include <string>

#include "editor/lineups/LineupSpots.h"
#include "editor/lineups/Roster.h"
#include "reports/statistics/entities/ReportEntityStatsPlayerTotals.h"

namespace lineups {

// A report's row for a group of players, such as a bench: their sums, some of them as words. Players without a value
// for a statistic don't count in it. The players outlive the row.
class TReportEntityStatsPlayerSPC : public statistics::TReportEntityStatsPlayerTotals {
public:
  TReportEntityStatsPlayerSPC(const TPlayers& players, std::string caption);

  statistics::RNumber GetNumber(const statistics::TStatDef& def) const override;
  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override;

protected:
  statistics::RNumber SumStatistic(const statistics::TStatDef& def) const override;
  virtual bool Counts(statistics::TStatId, std::size_t /*member*/) const { return true; }

  std::vector<tLineupSpot> FMembers;
};

// The same for a saved lineup, in which everybody counts for what he does there.
class TEntityStatsPlayerLineup final : public TReportEntityStatsPlayerSPC {
public:
  TEntityStatsPlayerLineup(const storage::TLineup& lineup, const storage::TTeam& team);

  const std::vector<tLineupSpot>& GetSpots() const { return FMembers; }  // ten; who has left the team is missing

protected:
  bool Counts(statistics::TStatId id, std::size_t member) const override;
};

// The row of one player, who plays at that position.
statistics::TReportEntityStatsPlayer MakePlayerRow(const TPlayer* player, int position);

}  // namespace lineups
