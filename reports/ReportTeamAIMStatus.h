#pragma once

#include "reports/ReportShell.h"

namespace storage {
class TTeam;
}  // namespace storage

namespace reports {

// In what condition the players of a team, and of its farm team, come to their next game: who is tired, who is hurt,
// and how much each may still play.
class TReportTeamAIMStatus final : public TReportShell {
public:
  explicit TReportTeamAIMStatus(const storage::TTeam& team);
};

}  // namespace reports
