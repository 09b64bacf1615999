#pragma once

#include "reports/ReportShell.h"
#include "reports/statistics/leaders/LeaderBoardStats.h"

namespace storage {
class TBBComponent;
}  // namespace storage

// The reports whose rows are teams, or groups of teams.
namespace stats {

// Batting, pitching and fielding of what lies next below the component: leagues, divisions or teams.
struct tSummaryStatsReport : reports::TReportShell {
  tSummaryStatsReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

struct tTeamBattingReport : reports::TReportShell {
  tTeamBattingReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

struct tTeamPitchingReport : reports::TReportShell {
  tTeamPitchingReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

struct tTeamFieldingReport : reports::TReportShell {
  tTeamFieldingReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

// Runs scored and allowed, by inning.
struct tTeamScoringReport : reports::TReportShell {
  tTeamScoringReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

// Each team's record against every other one.
struct tTeamVsTeamReport : reports::TReportShell {
  explicit tTeamVsTeamReport(const storage::TBBComponent& component);
};

}  // namespace stats
