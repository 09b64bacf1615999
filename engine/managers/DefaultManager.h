#pragma once

#include <bitset>

#include "engine/managers/DecisionCommands.h"

namespace engine {

// Decides when a side's own manager doesn't: a fixed, safe answer to every question, and a substitute from the bench
// for whoever can no longer play.
class TDefaultManager {
public:
  TDefaultManager(TBaseballEngine& engine, TSide side) : FEngine(engine), FSide(side) {}

  TExCmmdSequenceController Decide(TDecisionType type);

private:
  using TPlayerSet = std::bitset<128>;

  template <class TScore>
  TRosterIndex FindBest(const TPlayerSet& chosen, bool alsoInGame, TScore score) const;
  void SubstituteOffense(TExCmmdSequenceController& commands) const;
  void SubstituteDefense(TExCmmdSequenceController& commands) const;
  void SendDesignatedHitterToField(TExCmmdSequenceController& commands) const;
  int FindFreeBattingSlot() const;  // 0: none

  TBaseballEngine& FEngine;
  TSide FSide;
};

}  // namespace engine
