#include "editor/lineups/Roster.h"

#include "storage/teams/PlayerSort.h"

namespace lineups {

TPlayers SelectRoster(const storage::TTeam& team, TRosterPart part) {
  storage::TPlayerGeneralSort sorted({storage::TPlayerSortKey::RatingInGroup, storage::TPlayerSortKey::Name});
  for (const storage::TPlayer* player : team.GetRosterPlayers()) {
    if (player && (player->GetPositionMask() & static_cast<unsigned>(part))) sorted.Insert(*player);
  }
  return sorted.GetPlayers();
}

}  // namespace lineups
