#pragma once

#include "platform/Random.h"
#include "storage/season/PlayerStatus.h"
#include "storage/teams/Lineup.h"

namespace storage {
class TTeam;
}  // namespace storage

namespace season {

struct RLineupCheck {
  bool OnlyPitcher = false;  // the first pass: the batters depend on the other team's starter
  bool DesignatedHitter = false;
  int GameNumber = 0;
  std::uint8_t PauseConditions = 0;  // bit n: players in TCondition n are replaced, and replace nobody
  storage::TPitcherDurability Durability = storage::TPitcherDurability::Late20thCentury;
  std::optional<storage::THand> PlatoonAgainst;  // the other starter's hand, when substitutes are chosen by it
};

// Replaces players who are hurt, tired or missing. A new fielder leads to a new batting order. Statuses are indexed by
// roster index. The lineup stays incomplete only if too few players are healthy.
void CheckPregameLineup(const storage::TTeam& team, const storage::TPlayerStatusCollection& statuses,
                        const RLineupCheck& check, platform::TRandom& random, storage::TLineup& lineup);

}  // namespace season
