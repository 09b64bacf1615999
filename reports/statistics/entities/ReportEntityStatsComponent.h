#pragma once

#include <bitset>
#include <memory>

#include "reports/statistics/ReportEntityStatistical.h"

namespace storage {
class TBBComponent;
class TOrgComponentStats;
}  // namespace storage

namespace statistics {

// What a row tells of the runs by inning.
enum class TRunsRow { Own, Opponents, OwnPercent, OpponentsPercent };

// The row of a team, or of all teams of a division, a league or the organization: what they did in the league's season.
class TReportEntityStatsComponent : public TReportEntityStatistical {
public:
  struct RSources {
    const storage::TBBComponent* Component = nullptr;  // outlives the row
    std::shared_ptr<const storage::TOrgComponentStats> Stats;
    std::bitset<16> Positions;  // what was summed in the field: bit p for position p
  };

  // A member is one row of several; else the row is their total.
  TReportEntityStatsComponent(RSources sources, TRunsRow runs, bool isMember, ROptions options = {});

  RNumber GetNumber(const TStatDef& def) const override;
  RDataValue GetValue(const TStatDef& def) const override;

  const storage::TBBComponent& GetComponent() const { return *FSources.Component; }

  int RankNumber = 0;  // for the column "Rank"; 0: none

protected:
  RNumber GetCount(const TStatDef& def) const override;

private:
  RNumber GetTeamCount(const TStatDef& def) const;
  RNumber GetTeamGames() const;
  RNumber GetRuns(int firstInning, int lastInning) const;
  RNumber GetRunsCreated(const TStatDef& def) const;
  std::string GetLeagueInitials() const;
  std::string GetIdentity() const;

  RSources FSources;
  TRunsRow FRuns;
  bool FIsMember;
};

}  // namespace statistics
