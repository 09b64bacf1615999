#pragma once

#include "storage/Player.h"
#include "tools/league/Chance.h"

namespace starter {

// Gives a player the two columns of results that repeat his season.
void MakeCardResults(storage::RPlayerRecord& player, const storage::RBattingRecord& season, TChance& chance);

}  // namespace starter
