#pragma once

#include <optional>

#include "reports/statistics/ReportEntity.h"
#include "reports/statistics/entities/Standings.h"
#include "reports/statistics/entities/TeamSeason.h"

namespace statistics {

// One row of the standings, which outlive it. With a schedule a team's row also knows what its games tell.
class TReportEntityStandings : public TReportEntity {
public:
  struct RGames {
    const storage::TSchedule& Schedule;
    int LastDay;                               // results count up to it
    const storage::TTeam* Opponent = nullptr;  // whose series is asked for
  };

  explicit TReportEntityStandings(const TStanding& standing, std::optional<RGames> games = std::nullopt);

  RDataValue GetValue(const TStatDef& def) const override;

  int RankNumber = 0;  // for the column "Rank"; 0: none

private:
  std::optional<RDataValue> GetStandingValue(TStatId id) const;
  std::optional<RDataValue> GetSeasonValue(const TStatDef& def) const;

  const TStanding& FStanding;
  std::optional<RTeamSeason> FSeason;
  int FGamesPerTeam = 0;
};

}  // namespace statistics
