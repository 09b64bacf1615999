#pragma once

#include "league/season/setup/Squad.h"
#include "storage/teams/Lineup.h"

namespace season {

// Fills the lineup's slots again: power in the middle, speed and men who get on base at the top, the pitcher last.
void BuildBattingOrder(const TStarters& starters, bool usesDesignatedHitter, storage::TLineup& lineup);

}  // namespace season
