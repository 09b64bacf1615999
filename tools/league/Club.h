#pragma once

#include <memory>
#include <vector>

#include "tools/league/Person.h"

namespace starter {

// Who bats in which slot and plays where.
struct RBattingOrder {
  struct RSlot {
    RPerson* Player = nullptr;
    TPosition Position = TPosition::None;
  };
  std::vector<RSlot> Slots;  // nine
};

// Everybody who played for a team last season.
struct RClub {
  std::vector<std::unique_ptr<RPerson>> People;
};

// The best nine of these against pitchers of one hand. Without a designated hitter the pitcher bats last.
RBattingOrder PickBattingOrder(const std::vector<RPerson*>& available, storage::THand opponent, RPerson& pitcher,
                               bool usesDesignatedHitter);

}  // namespace starter
