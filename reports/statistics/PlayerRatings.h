#pragma once

#include <optional>

#include "reports/statistics/DataValue.h"
#include "reports/statistics/StatId.h"

namespace storage {
class TPlayer;
}  // namespace storage

namespace statistics {

// The ratings of a player's card that are numbers. `position` is where his row sees him in the field.
RNumber GetRating(TStatId id, const storage::TPlayer& player, int position);

// Those that are texts; nothing for the others.
std::optional<RDataValue> GetRatingText(const TStatDef& def, const storage::TPlayer& player, int position);

}  // namespace statistics
