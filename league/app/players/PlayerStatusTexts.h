#pragma once

#include <QStringList>

#include "league/app/players/PlayerStatusList.h"

namespace league {

// The roles in the order in which dialogs offer them.
inline constexpr storage::TUsageRole UsageRoles[] = {
    storage::TUsageRole::Ace,      storage::TUsageRole::Starter, storage::TUsageRole::LongReliever,
    storage::TUsageRole::Reliever, storage::TUsageRole::Closer,  storage::TUsageRole::Regular,
    storage::TUsageRole::Utility,  storage::TUsageRole::Platoon, storage::TUsageRole::Reserve};

struct RDisabledList {
  storage::TRestriction Restriction;
  int Days;            // at least
  const char* Choice;  // in "Place Player on Disabled List"
};
inline constexpr RDisabledList DisabledLists[] = {{storage::TRestriction::SevenDayList, 7, " 7-Day Disabled List"},
                                                  {storage::TRestriction::TenDayList, 10, "10-Day disabled List"},
                                                  {storage::TRestriction::FifteenDayList, 15, "15-Day Disabled List"},
                                                  {storage::TRestriction::SixtyDayList, 60, "60-Day Disabled List"}};

// Which of a pitcher's ratings count in this season.
bool HasReadiness(const storage::RSeasonSettings& settings);
bool HasBattersFaced(const storage::RSeasonSettings& settings);

QString GetRoleName(storage::TUsageRole role);

// A player's line in "Select Player To Edit".
enum class TStatusColumn {
  Name,
  Role,
  PlayRating,
  SeasonFactor,
  MaxReadiness,
  Readiness,
  MaxBatters,
  Status,
  Days,
  Fatigue,
  Rest
};
QStringList GetStatusHeadings();
QStringList GetStatusTexts(const tPlyrListElement& player, const storage::RSeasonSettings& settings);

}  // namespace league
