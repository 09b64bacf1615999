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
  std::uint8_t PauseConditions = 0;  // bit n: who is in the TCondition n is replaced, and replaces nobody
  storage::TPitcherDurability Durability = storage::TPitcherDurability::Late20thCentury;
  std::optional<storage::THand> PlatoonAgainst;  // the other starter's hand, when substitutes are chosen by it
};

// Replaces players who are hurt, tired or missing; a new fielder brings a new batting order. The statuses go by roster
// index. The lineup stays incomplete only when too few players are healthy.
void CheckPregameLineup(const storage::TTeam& team, const storage::TPlayerStatusCollection& statuses,
                        const RLineupCheck& check, platform::TRandom& random, storage::TLineup& lineup);

}  // namespace season
