#pragma once

#include <vector>

#include "editor/scouts/DRScoutPlayers.h"
#include "editor/scouts/UserGM.h"
#include "platform/Random.h"

namespace editor {

// The player whom a general manager would take for this team in this round; none when nobody with a position is left.
// He asks the scout himself, so the players needn't be rated, and their order doesn't matter. Only AAA and AA draw a
// number.
const TPlayer* SuggestGMPick(const std::vector<const TPlayer*>& available, const TTeam& team, const tUserGM& manager,
                             const TScoutRating& scout, int round, platform::TRandom& random);

}  // namespace editor
