#pragma once

#include <vector>

#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

namespace lineups {

using TPlayers = std::vector<const storage::TPlayer*>;

// By the bits of TPlayer::GetPositionMask. A pitcher with a rating in the field is on both lists.
enum class TRosterPart : unsigned {
  Pitchers = 1u << storage::group::StartingPitcher | 1u << storage::group::ReliefPitcher,
  PositionPlayers = (1u << storage::group::ReliefPitcher) - (1u << storage::group::Catcher),  // all groups between
  All = Pitchers | PositionPlayers,
};

// By position group and the rating for it, then by name.
TPlayers SelectRoster(const storage::TTeam& team, TRosterPart part);

}  // namespace lineups
