#pragma once

#include <optional>

#include "reports/ReportShell.h"

namespace storage {
class TSchedule;
}  // namespace storage

namespace reports {

enum class TBoxscoreStyle { Standard, Newspaper };

// The boxscore of the team's game, at home or away. None when it has no boxscore; one that can't be read throws.
std::optional<TReportShell> MakeScheduledBoxscore(const storage::TSchedule& schedule, storage::TComponentId team,
                                                  int day, int gameOfDay, TBoxscoreStyle style);

}  // namespace reports
