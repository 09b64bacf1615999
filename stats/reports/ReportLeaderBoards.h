#pragma once

#include "reports/ReportShell.h"
#include "stats/reports/LeaderBoard.h"

namespace storage {
class TBBComponent;
}  // namespace storage

// One ranking of the user's choice.
namespace stats {

struct tPlayerLeaderBoardReport : reports::TReportShell {
  tPlayerLeaderBoardReport(const storage::TBBComponent& component, const RLeaderBoard& board);
};

struct tTeamLeaderBoardReport : reports::TReportShell {
  tTeamLeaderBoardReport(const storage::TBBComponent& component, const RLeaderBoard& board);
};

}  // namespace stats
