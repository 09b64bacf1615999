#pragma once

#include "reports/ReportShell.h"

namespace storage {
class TRules;
class TSchedule;
}  // namespace storage

// Who is going to start, by the teams' rotations and lineups. The rules are the default ones.
namespace reports {

// The two starters of a team's game: their seasons, and every start of theirs, the newest first.
class tStartingPitcherReport final : public TReportShell {
public:
  tStartingPitcherReport(const storage::TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                         const storage::TRules& rules);
};

// The starters of a day's unplayed games: their seasons, their last three starts and those against this opponent.
class tAllStartersReport final : public TReportShell {
public:
  tAllStartersReport(const storage::TSchedule& schedule, int day, const storage::TRules& rules);
};

}  // namespace reports
