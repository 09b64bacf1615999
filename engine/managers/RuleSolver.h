#pragma once

#include <vector>

#include "engine/managers/DecisionCommands.h"
#include "engine/managers/RuleInterpreter.h"

namespace engine {

// Answers one question for a side that a computer manages: which of its manager's rules apply now, in the order of
// their weight, and what do they decide? Attach it to the manager for the decisions of one moment.
class TRuleSolver {
public:
  explicit TRuleSolver(TBaseballEngine& engine) : FEngine(engine), FInterpreter(engine) {}

  void Attach(const TManagerRuntime& manager, TSide side);
  void Detach();

  // Empty when no rule decides. `decision` is the number of the answer that a play waits for.
  TExCmmdSequenceController Decide(TDecisionType type, int decision);

private:
  struct TRuleEvaluation {
    int Weight;
    const TRule* Rule;
  };
  using TRuleSet = std::vector<TRuleEvaluation>;

  std::uint32_t GetSituation() const;
  void CollectRules(TDecisionType type, int decision);
  void RunActions(TDecisionType type, int decision, TExCmmdSequenceController& result);

  TBaseballEngine& FEngine;
  TRuleInterpreter FInterpreter;
  const TManagerRuntime* FManager = nullptr;
  TSide FSide = TSide::None;
  TRuleSet FRules;  // that apply, the weightiest first
};

}  // namespace engine
