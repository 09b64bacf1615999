#pragma once

#include "reports/statistics/DataValue.h"
#include "reports/statistics/StatId.h"

namespace storage {
class TPlayerStats;
class TSeasonStats;
}  // namespace storage

namespace statistics {

// What the season of a player's card counted, for fielding at one position (0 all). Much of what a league counts wasn't
// recorded then: it is partial.
RNumber GetSeasonCount(TStatId id, const storage::TSeasonStats& stats, int position);

// What a player's line of a game counts.
RNumber GetGameCount(TStatId id, const storage::TPlayerStats& stats);

}  // namespace statistics
