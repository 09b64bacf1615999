#pragma once

#include <QStringList>

#include "league/app/players/PlayerStatusList.h"

namespace league {

// In the order in which dialogs offer them.
inline constexpr storage::TUsageRole UsageRoles[] = {
    storage::TUsageRole::Ace,      storage::TUsageRole::Starter, storage::TUsageRole::LongReliever,
    storage::TUsageRole::Reliever, storage::TUsageRole::Closer,  storage::TUsageRole::Regular,
    storage::TUsageRole::Utility,  storage::TUsageRole::Platoon, storage::TUsageRole::Reserve};

struct RDisabledList {
  storage::TRestriction Restriction;
  int Days;  // at least
};
inline constexpr RDisabledList DisabledLists[] = {{storage::TRestriction::SevenDayList, 7},
                                                  {storage::TRestriction::TenDayList, 10},
                                                  {storage::TRestriction::FifteenDayList, 15},
                                                  {storage::TRestriction::SixtyDayList, 60}};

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
