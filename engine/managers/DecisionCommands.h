#pragma once

#include <bitset>
#include <cstdint>
#include <vector>

#include "engine/game/Engine.h"
#include "engine/managers/ManagerRuntime.h"
#include "engine/managers/RuleOpcodes.h"

namespace engine {

// One decision command of a side. It acts as the user's buttons and dialogs do.
struct TExCmmd {
  TDecision Code = TDecision::None;
  TRosterIndex Player = NoPlayer;        // who comes in
  int Slot = 0;                          // whose place changes
  TPosition Position = TPosition::None;  // that he takes
  int Response = RPlay::DefaultChoice;   // the button that answers a play

  bool IsPinchPlayer() const { return Code >= TDecision::PinchHit && Code <= TDecision::PinchRunAtThird; }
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

  bool Execute();  // false when there was nothing to do: the switches already stood so

private:
  bool Validate(const TExCmmd& command) const;        // whether it is possible now
  bool StandsAsWanted(const TExCmmd& command) const;  // for a switch
  TRosterIndex GetDisplacedPlayer(const TExCmmd& command) const;
  TRosterIndex GetIncomingPlayer(const TExCmmd& command) const;
  TCommand Execute(const TExCmmd& command);  // returns the engine's command that has to follow all changes

  TBaseballEngine& FEngine;
  TSide FSide;
  TDecisionType FType;
  std::vector<TExCmmd> FCommands;
  std::uint64_t FCodes = 0;
  std::bitset<128> FPlayers;  // who came in
};

}  // namespace engine
