#pragma once

#include "reports/ReportShell.h"

namespace storage {
class TOrganization;
class TSchedule;
class TTeam;
}  // namespace storage

namespace reports {

// The games of these days, both included: all of them day by day, or those of one team.
class tDayByDayReport final : public TReportShell {
public:
  tDayByDayReport(const storage::TSchedule& schedule, const storage::TTeam* club, int beginDay, int endDay);

private:
  void AddDay(const storage::TSchedule& schedule, const std::vector<const storage::TTeam*>& teams, int day);
  void AddClub(const storage::TSchedule& schedule, const storage::TTeam& club, int beginDay, int endDay);
};

// The schedule summary: how often each team plays each other one, at home and away.
class tScheduleSummaryReport final : public TReportShell {
public:
  explicit tScheduleSummaryReport(const storage::TOrganization& organization);
};

}  // namespace reports
