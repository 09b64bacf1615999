#pragma once

#include <optional>

#include "reports/statistics/DataValue.h"
#include "reports/statistics/StatId.h"

namespace storage {
class TPlayer;
}  // namespace storage

namespace statistics {

// The ratings of a player's card that are numbers. `position` is the one that his row is about.
RNumber GetRating(TStatId id, const storage::TPlayer& player, int position);

// The ratings that are texts. Nothing for any other statistic.
std::optional<RDataValue> GetRatingText(const TStatDef& def, const storage::TPlayer& player, int position);

}  // namespace statistics
