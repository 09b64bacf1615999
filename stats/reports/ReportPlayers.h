#pragma once

#include "reports/ReportShell.h"
#include "reports/statistics/leaders/LeaderBoardStats.h"

namespace storage {
class TBBComponent;
}  // namespace storage

// The reports that list every player of a component who has played.
namespace stats {

// The first part has the counts, the second the rates. A team's report has both.
struct tBattingReport : reports::TReportShell {
  tBattingReport(const storage::TBBComponent& component, statistics::RSortOrder order, int part);
};

struct tPitchingReport : reports::TReportShell {
  tPitchingReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

// What the pitchers did in relief alone.
struct tReliefPitchingReport : reports::TReportShell {
  tReliefPitchingReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

// At one position, from 1 to 9. A team's report has all.
struct tFieldingReport : reports::TReportShell {
  tFieldingReport(const storage::TBBComponent& component, statistics::RSortOrder order, int position);
};

}  // namespace stats
