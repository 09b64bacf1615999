#pragma once

#include <bitset>
#include <optional>

#include "storage/season/Statistics.h"

namespace storage {

class TBBComponent;

// What to add up. Bit p of the positions stands for position p.
struct RStatsRequest {
  static constexpr std::bitset<16> AllPositions = 0b1111111110;

  bool Batting = false;
  std::bitset<16> Positions;
  TPitchingRole Pitching = TPitchingRole::None;
  bool SeparateRelief = false;  // besides; not when only relief is asked for
  bool Streaks = false;
  bool Team = false;  // a component's line of its own
};

// A player's season with the teams of a component: a team, a division, a conference or the organization. Statistics
// that weren't requested, or have never been counted, are missing.
class TOrgPlayerStats {
public:
  TOrgPlayerStats() = default;
  TOrgPlayerStats(TPlayerId player, const TBBComponent& component, const RStatsRequest& request);

  TPlayerId Player = TPlayerId::None;
  std::optional<TBattingCounts> Batting;
  std::optional<TFieldingCounts> Fielding;
  std::optional<TPitchingCounts> Pitching, Relief;

  // Over all his teams. Fielding streaks are for the one position requested, or for all positions.
  std::optional<RBattingStreaks> BattingStreaks;
  std::optional<RFieldingStreaks> FieldingStreaks;
  std::optional<RPitchingStreaks> PitchingStreaks;
};

// The season of all teams of a component.
class TOrgComponentStats {
public:
  TOrgComponentStats() = default;
  TOrgComponentStats(const TBBComponent& component, const RStatsRequest& request);

  std::optional<TTeamCounts> Team;
  std::optional<TBattingCounts> Batting;
  std::optional<TFieldingCounts> Fielding;
  std::optional<TPitchingCounts> Pitching, Relief;
  std::optional<RTeamStreaks> Streaks;  // a team's
};

}  // namespace storage
