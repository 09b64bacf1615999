#pragma once

#include "reports/statistics/DataValue.h"
#include "reports/statistics/StatId.h"

namespace storage {
class TOrgPlayerStats;
}  // namespace storage

namespace statistics {

bool IsStreak(TStatId id);

// How long a player's streak is, or was at best this season. Only the league keeps streaks.
RNumber GetStreak(const TStatDef& def, const storage::TOrgPlayerStats* stats);

}  // namespace statistics
