#pragma once

#include <vector>

#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

namespace lineups {

using TPlayers = std::vector<const storage::TPlayer*>;

// By the bits of TPlayer::GetPositionMask. Who pitches and has a rating in the field is on both lists.
enum class TRosterPart : unsigned { Pitchers = 258, PositionPlayers = 252, All = 510 };

// By position group and the rating for it, then by name.
TPlayers SelectRoster(const storage::TTeam& team, TRosterPart part);

}  // namespace lineups
