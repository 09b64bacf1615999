#pragma once

#include <vector>

#include "reports/ReportShell.h"
#include "reports/statistics/leaders/LeaderBoardStats.h"
#include "storage/season/InjuryFile.h"

namespace reports {

// Who is injured or on a disabled list for his team's next game, team by team.
class tInjuriesReport final : public TReportShell {
public:
  explicit tInjuriesReport(const storage::TOrganization& organization);
};

// Every time that a player was out in the season so far: by its first day, unless another order is given.
class tYTDInjuriesReport final : public TReportShell {
public:
  tYTDInjuriesReport(const storage::TOrganization& organization,
                     const std::vector<storage::tYTDInjuredPlayer>& injuries, statistics::RSortOrder order = {});
};

}  // namespace reports
