#pragma once

#include <bitset>
#include <cstdint>
#include <vector>

#include "engine/game/Engine.h"
#include "engine/managers/ManagerRuntime.h"

namespace engine {

// What a manager may decide. The rules' command numbers.
enum class TDecision : std::uint8_t {
  None = 0,
  Pitch = 1,
  IntentionalWalk = 2,
  Hold = 3,
  NoHold = 4,
  Stretch = 5,
  NoStretch = 6,
  In = 7,
  Deep = 8,
  SwingAway = 9,
  Bunt = 10,
  HitAndRun = 11,
  Steal = 12,
  Announce = 13,
  Move = 16,
  MovePitcher = 18,
  PinchHit = 19,  // 20 to 22: pinch run at first, second, third
  PinchHitForDH = 23,
  Stop = 24,  // 25 to 27: try for second, third, home
  NoThrow = 28,
  ThrowHome = 32,  // 29 to 31: to first, second, third
};
constexpr int ToInt(TDecision decision) {
  return static_cast<int>(decision);
}
constexpr TDecision operator+(TDecision decision, int n) {
  return static_cast<TDecision>(ToInt(decision) + n);
}

// One decision command of a side. It acts as the user's buttons and dialogs do.
struct TExCmmd {
  TDecision Code = TDecision::None;
  TRosterIndex Player = NoPlayer;        // who comes in
  int Slot = 0;                          // whose place changes
  TPosition Position = TPosition::None;  // that he takes
  int Response = 0;                      // of an answer during a play: 0 the default, 1 to 4 a button

  int GetBase() const { return ToInt(Code) - ToInt(TDecision::PinchHit); }  // of the man a pinch player replaces
};

// The commands of one decision, in order. A man is brought in or moved only once.
class TExCmmdSequenceController {
public:
  TExCmmdSequenceController(TBaseballEngine& engine, TSide side, TDecisionType type)
      : FEngine(engine), FSide(side), FType(type) {}

  bool Add(const TExCmmd& command);  // false when it isn't possible now, or touches a man twice
  void AddDefaultAction();           // the pitch, when a pitching decision doesn't end with it
  void Merge(TExCmmdSequenceController& other);
  void Clear();

  bool IsEmpty() const { return FCommands.empty(); }
  const std::vector<TExCmmd>& GetCommands() const { return FCommands; }
  std::uint64_t GetCodes() const { return FCodes; }  // a bit for each TDecision in it
  bool MeetsPlayersOf(const TExCmmdSequenceController& other) const { return (FPlayers & other.FPlayers).any(); }

  void Execute();

private:
  bool IsPossible(const TExCmmd& command) const;
  TRosterIndex GetDisplacedPlayer(const TExCmmd& command) const;
  TRosterIndex GetIncomingPlayer(const TExCmmd& command) const;
  TCommand Execute(const TExCmmd& command);  // the command that is left for the end of the sequence

  TBaseballEngine& FEngine;
  TSide FSide;
  TDecisionType FType;
  std::vector<TExCmmd> FCommands;
  std::uint64_t FCodes = 0;
  std::bitset<128> FPlayers;  // who came in
};

}  // namespace engine
