#pragma once

#include "reports/ReportShell.h"
#include "reports/statistics/leaders/LeaderBoardStats.h"

namespace storage {
class TBBComponent;
}  // namespace storage

namespace stats {

// The games that a component's teams have played, the newest first. It ends after 200, with the last of that date.
struct tGameSummariesReport : reports::TReportShell {
  tGameSummariesReport(const storage::TBBComponent& component, statistics::RSortOrder order);
};

}  // namespace stats
