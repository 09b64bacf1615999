#pragma once

#include <string>

#include "engine/game/Engine.h"
#include "storage/settings/FieldOptions.h"

namespace playbyplay {

// What one of the labels on the field has to show just now: a fielder, the batter, a runner, a manager, or whose
// statistics. Texts are Windows-1252.
struct RDisplayState {
  storage::TSide Side = storage::TSide::None;  // None: the label shows nothing
  storage::TRosterIndex Player = engine::NoPlayer;
  std::string Name;
  std::string Detail;  // his rating there, or why he can't play
  std::string Action;  // what his side has set for the next pitch
  bool IsEligible = true;
  bool HasBall = false;  // and has to throw it somewhere
  bool BatsLeft = false;

  bool operator==(const RDisplayState&) const = default;
};

RDisplayState GetDisplayState(const engine::TBaseballEngine& game, storage::tFOFieldPosition position);

}  // namespace playbyplay
