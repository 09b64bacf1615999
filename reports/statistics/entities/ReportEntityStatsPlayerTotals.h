#pragma once

#include <string>
#include <vector>

#include "reports/statistics/entities/ReportEntityStatsPlayer.h"

namespace storage {
struct TBoxscoreElement;
struct TTeamBoxscore;
}  // namespace storage

namespace statistics {

// The row below a table of players: what they counted in the seasons of their cards, summed up. Every rate follows from
// the sums.
class TReportEntityStatsPlayerTotals : public TReportEntityStatsPlayer {
public:
  // The players outlive the row.
  TReportEntityStatsPlayerTotals(std::vector<const storage::TPlayer*> players, std::string caption, ROptions options);

  RDataValue GetValue(const TStatDef& def) const override;

protected:
  RNumber GetCount(const TStatDef& def) const override;
  virtual RNumber SumStatistic(const TStatDef& def) const;

private:
  std::vector<const storage::TPlayer*> FPlayers;
  std::string FCaption;
};

// The same for all who played for a team in a game. The boxscore outlives the row.
class TReportEntityStatsPlayerTotalsGame final : public TReportEntityStatsPlayerTotals {
public:
  explicit TReportEntityStatsPlayerTotalsGame(const storage::TTeamBoxscore& team);

  RDataValue GetValue(const TStatDef& def) const override;

protected:
  RNumber SumStatistic(const TStatDef& def) const override;

private:
  const storage::TTeamBoxscore& FTeam;
  std::vector<storage::TBoxscoreElement> FElements;
};

}  // namespace statistics
