#include "engine/managers/RuleSolver.h"

#include <algorithm>
#include <array>
#include <initializer_list>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::uint64_t Codes(int first, int last) {
  return ((std::uint64_t{2} << last) - 1) & ~((std::uint64_t{1} << first) - 1);
}

constexpr std::uint64_t Codes(std::initializer_list<int> codes) {
  std::uint64_t set = 0;
  for (const int code : codes) set |= std::uint64_t{1} << code;
  return set;
}

// What a decision of each type may choose.
constexpr std::array<std::uint64_t, 8> CodesOfType = {
    0, 0, Codes(19, 23), Codes(9, 12), Codes(24, 27), Codes(13, 18), Codes(1, 8), Codes(28, 32)};

// What is possible with these bases occupied, by the engine's code.
constexpr std::array<std::uint64_t, 8> CodesOfBases = {
    Codes({1, 2, 9, 23, 28, 29}) | Codes(13, 19),
    Codes({1, 2, 22, 23, 24, 32}) | Codes(5, 10) | Codes(12, 19) | Codes(27, 29),
    Codes({1, 2, 31, 32}) | Codes(5, 10) | Codes(12, 19) | Codes(21, 24) | Codes(26, 29),
    Codes(1, 32),
    Codes({1, 2, 9, 10, 21, 23, 24, 26, 28, 29, 31}) | Codes(12, 19),
    Codes({9, 10}) | Codes(1, 4) | Codes(12, 21) | Codes(23, 26) | Codes(28, 31),
    Codes(1, 4) | Codes(9, 20) | Codes(23, 25) | Codes(28, 30),
    Codes({32}) | Codes(1, 5) | Codes(7, 20) | Codes(22, 25) | Codes(27, 30),
};

// These end a decision.
constexpr std::uint64_t ClosingCodes = Codes({1, 2}) | Codes(9, 12) | Codes(24, 32);

// What can't be chosen any more after this one. Announcing and moving exclude nothing.
constexpr std::uint64_t GetExcluded(int code) {
  if (code >= 3 && code <= 8) return Codes({code, ((code - 1) ^ 1) + 1});  // pairs: hold and don't hold ...
  return code >= 13 && code <= 17 ? 0 : Codes({code});
}

constexpr bool MayCombine(TDecisionType type) {
  return type == TDecisionType::OffensiveSubstitution || type == TDecisionType::Pitching;
}

}  // namespace

void TRuleSolver::Attach(const TManagerRuntime& manager, TSide side) {
  FManager = &manager;
  FSide = side;
  FInterpreter.Attach(manager, side);
}

void TRuleSolver::Detach() {
  FInterpreter.Detach();
  FManager = nullptr;
}

TExCmmdSequenceController TRuleSolver::Decide(TDecisionType type, int decision) {
  TExCmmdSequenceController result(FEngine, FSide, type);
  if (!FManager) return result;
  CollectRules(type, decision);
  RunActions(type, decision, result);
  result.AddDefaultAction();
  return result;
}

// Elements 0 to 7 the occupied bases, 8 to 17 the inning, 18 and 19 top and bottom, 20 to 23 the outs.
std::uint32_t TRuleSolver::GetSituation() const {
  const auto element = [](int n) { return std::uint32_t{1} << n; };
  return element(GetTableSituation(FEngine.GetBaseSituation())) | element(std::min(FEngine.GetInning(), 10) + 7) |
         element(FEngine.GetBattingSide() == TSide::Home ? 19 : 18) | element(20 + std::min(FEngine.GetOuts(), 3));
}

// A rule whose condition or weight fails is left out. Rules of the same weight keep the order of the file.
void TRuleSolver::CollectRules(TDecisionType type, int decision) {
  constexpr int FullWeight = 100;
  using TOutcome = TRuleInterpreter::TOutcome;
  FRules.clear();
  const std::uint32_t situation = GetSituation();
  for (const TRule& rule : FManager->GetRules(type)) {
    if ((rule.Situations & situation) != situation) continue;
    if (rule.Condition != 0) {
      const auto condition = FInterpreter.Run(rule.Condition, decision, nullptr);
      if (condition.Outcome != TOutcome::Done || !condition.Value.IsTrue()) continue;
    }
    int weight = FullWeight;
    if (rule.Weight != 0) {
      const auto result = FInterpreter.Run(rule.Weight, decision, nullptr);
      if (result.Outcome != TOutcome::Done || !result.Value.IsNumber()) continue;
      weight = std::min(result.Value.GetInteger(), FullWeight);
      if (weight <= 0) continue;
    }
    FRules.push_back({weight, &rule});
  }
  std::stable_sort(FRules.begin(), FRules.end(),
                   [](const REvaluation& a, const REvaluation& b) { return a.Weight > b.Weight; });
}

void TRuleSolver::RunActions(TDecisionType type, int decision, TExCmmdSequenceController& result) {
  std::uint64_t allowed =
      CodesOfType[static_cast<std::size_t>(type)] & CodesOfBases[static_cast<std::size_t>(FEngine.GetBaseSituation())];
  TExCmmdSequenceController chosen(FEngine, FSide, type);
  for (const REvaluation& evaluation : FRules) {
    if (allowed == 0) return;
    if (MayCombine(type) && (evaluation.Rule->Commands & ~allowed) != 0) continue;
    chosen.Clear();
    const auto run = FInterpreter.Run(evaluation.Rule->Action, decision, &chosen);
    if (run.Outcome != TRuleInterpreter::TOutcome::Done || chosen.MeetsPlayersOf(result)) continue;
    const std::uint64_t codes = chosen.GetCodes();
    if (!MayCombine(type) || (codes & ClosingCodes) != 0) allowed = 0;
    for (int code = 1; code <= 32; ++code) {
      if ((codes >> code & 1) != 0) allowed &= ~GetExcluded(code);
    }
    result.Merge(chosen);
  }
}

}  // namespace engine
