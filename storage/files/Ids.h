#pragma once

#include <cstdint>

namespace storage {

// Numbers of things on a data disk. Each kind has its own type, so that they can't be mixed up.
enum class TPlayerId : std::uint16_t { None = 0 };        // his record in PLAYERS.DAT, counted from 1
enum class TOrganizationId : std::uint16_t { None = 0 };  // the number of its folder
enum class TComponentId : std::uint16_t { None = 0, Organization = 65535 };  // a conference, a division or a team

// A player's place in his team's list for a game, from 0. The list has at most 100 players.
enum class TRosterIndex : std::uint8_t { None = 255 };

constexpr int ToInt(TPlayerId id) {
  return static_cast<int>(id);
}
constexpr int ToInt(TOrganizationId id) {
  return static_cast<int>(id);
}
constexpr int ToInt(TComponentId id) {
  return static_cast<int>(id);
}
constexpr int ToInt(TRosterIndex index) {
  return static_cast<int>(index);
}

// The places in the field, as lineups and statistics store them.
enum class TPosition : std::uint8_t {
  None,
  Pitcher,
  Catcher,
  FirstBase,
  SecondBase,
  ThirdBase,
  Shortstop,
  LeftField,
  CenterField,
  RightField,
  DesignatedHitter
};
constexpr int ToInt(TPosition position) {
  return static_cast<int>(position);
}

// How a player pitches. All: both roles together, in sums of statistics.
enum class TPitchingRole : std::uint8_t { All, Starting, Relief, None };

enum class TSide : std::uint8_t { None, Visitors, Home };
constexpr int ToInt(TSide side) {
  return static_cast<int>(side);
}
constexpr TSide Other(TSide side) {
  return side == TSide::Visitors ? TSide::Home : TSide::Visitors;
}

}  // namespace storage
