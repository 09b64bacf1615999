#pragma once

#include <optional>

#include "reports/statistics/DataValue.h"
#include "reports/statistics/StatId.h"

namespace storage {
class TPlayer;
struct RConditionRecord;
struct TPlayerAPMStatus;
}  // namespace storage

namespace statistics {

// What injury management knows of a player: his condition for a game, and his record of the season, which answers some
// columns when there is no game.
struct RPlayerCondition {
  const storage::TPlayer* Player = nullptr;
  const storage::RConditionRecord* Today = nullptr;
  const storage::TPlayerAPMStatus* Season = nullptr;
};

RNumber GetConditionNumber(TStatId id, const RPlayerCondition& condition);

// The columns that are texts; nothing for the others.
std::optional<RDataValue> GetConditionText(TStatId id, const RPlayerCondition& condition);

}  // namespace statistics
