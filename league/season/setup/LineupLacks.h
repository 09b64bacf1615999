#pragma once

#include <optional>
#include <vector>

#include "storage/season/Schedule.h"

namespace season {

// Why a team's game can't begin by itself: the game program would stop, and ask for a computer's lineup.
struct RLineupLack {
  enum class TKind { Lineup, LineupWithHitter, Starter, Player };

  storage::TComponentId Team = storage::TComponentId::None;
  TKind Kind = TKind::Lineup;
  bool IsGap = false;      // most of the others are in their slots
  std::optional<int> Day;  // of the game, if it has a lineup of its own
};

// Each team's first among all games to come, in the order of the teams' ids.
std::vector<RLineupLack> FindLineupLacks(const storage::TSchedule& schedule, const storage::TRules& defaults);

}  // namespace season
