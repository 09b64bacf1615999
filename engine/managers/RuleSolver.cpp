#include "engine/managers/RuleSolver.h"

#include <algorithm>
#include <initializer_list>

namespace engine {

namespace {

// Sets of decisions have a bit for each.
constexpr std::uint64_t Codes(std::initializer_list<TDecision> decisions) {
  std::uint64_t set = 0;
  for (const TDecision decision : decisions) set |= std::uint64_t{1} << ToInt(decision);
  return set;
}

constexpr std::uint64_t CodeRange(TDecision first, TDecision last) {
  return (Codes({last}) << 1) - Codes({first});
}

constexpr std::uint64_t GetCodesOfType(TDecisionType type) {
  using enum TDecision;
  switch (type) {
    case TDecisionType::OffensiveSubstitution: return CodeRange(PinchHit, PinchHitForDH);
    case TDecisionType::Batting: return CodeRange(SwingAway, Steal);
    case TDecisionType::Running: return CodeRange(Stop, TryForHome);
    case TDecisionType::DefensiveSubstitution: return CodeRange(Announce, MovePitcher);
    case TDecisionType::Pitching: return CodeRange(Pitch, Deep);
    case TDecisionType::Throwing: return CodeRange(NoThrow, ThrowHome);
    default: return 0;
  }
}

// What is possible with these bases occupied.
constexpr std::uint64_t GetCodesOfBases(TBaseSituation bases) {
  using enum TDecision;
  constexpr std::uint64_t always =
      Codes({Pitch, IntentionalWalk, SwingAway, PinchHitForDH, NoThrow, ThrowToFirst}) | CodeRange(Announce, PinchHit);
  constexpr std::uint64_t anyRunner = always | Codes({Bunt, Steal, Stop});
  constexpr std::uint64_t first = anyRunner | Codes({Hold, NoHold, PinchRunAtFirst, TryForSecond, ThrowToSecond});
  constexpr std::uint64_t second = anyRunner | Codes({PinchRunAtSecond, TryForThird, ThrowToThird});
  constexpr std::uint64_t third =
      anyRunner | Codes({Stretch, NoStretch, In, Deep, PinchRunAtThird, TryForHome, ThrowHome});
  constexpr std::uint64_t hitAndRun = Codes({HitAndRun});
  switch (bases) {
    case TBaseSituation::Empty: return always;
    case TBaseSituation::First: return first | hitAndRun;
    case TBaseSituation::Second: return second;
    case TBaseSituation::Third: return third;
    case TBaseSituation::FirstAndSecond: return first | second;
    case TBaseSituation::FirstAndThird: return (first | third | hitAndRun) & ~Codes({NoStretch});
    case TBaseSituation::SecondAndThird: return second | third;
    case TBaseSituation::Loaded: return first | second | third | hitAndRun;
  }
  return 0;
}

// These end a decision.
constexpr std::uint64_t ClosingCodes = Codes({TDecision::Pitch, TDecision::IntentionalWalk}) |
                                       CodeRange(TDecision::SwingAway, TDecision::Steal) |
                                       CodeRange(TDecision::Stop, TDecision::ThrowHome);

// What these decisions rule out for the rest of the moment: themselves and their opposites.
constexpr std::uint64_t GetExcluded(std::uint64_t codes) {
  using enum TDecision;
  for (const std::uint64_t pair : {Codes({Hold, NoHold}), Codes({Stretch, NoStretch}), Codes({In, Deep})}) {
    if ((codes & pair) != 0) codes |= pair;
  }
  return codes & ~Codes({Announce, Move});  // they may come again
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

std::uint32_t TRuleSolver::GetSituation() const {
  const auto element = [](const RSituationGroup& group, int value) {
    return std::uint32_t{1} << (group.First + std::min(value, group.Count - 1));
  };
  return element(situation::Bases, GetTableSituation(FEngine.GetBaseSituation())) |
         element(situation::Innings, FEngine.GetInning() - 1) |
         element(situation::Halves, FEngine.GetBattingSide() == TSide::Home ? 1 : 0) |
         element(situation::Outs, FEngine.GetOuts());
}

// A rule whose condition or weight fails is left out. Rules of the same weight keep the order of the file.
void TRuleSolver::CollectRules(TDecisionType type, int decision) {
  constexpr int FullWeight = 100;
  using TOutcome = TRuleInterpreter::TOutcome;
  FRules.clear();
  const std::uint32_t now = GetSituation();
  for (const TRule& rule : FManager->GetRules(type)) {
    if ((rule.Situations & now) != now) continue;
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
                   [](const TRuleEvaluation& a, const TRuleEvaluation& b) { return a.Weight > b.Weight; });
}

void TRuleSolver::RunActions(TDecisionType type, int decision, TExCmmdSequenceController& result) {
  std::uint64_t allowed = GetCodesOfType(type) & GetCodesOfBases(FEngine.GetBaseSituation());
  TExCmmdSequenceController chosen(FEngine, FSide, type);
  for (const TRuleEvaluation& evaluation : FRules) {
    if (allowed == 0) return;
    if (MayCombine(type) && (evaluation.Rule->Commands & ~allowed) != 0) continue;
    chosen.Clear();
    const auto run = FInterpreter.Run(evaluation.Rule->Action, decision, &chosen);
    if (run.Outcome != TRuleInterpreter::TOutcome::Done || chosen.MeetsPlayersOf(result)) continue;
    const std::uint64_t codes = chosen.GetCodes();
    if (!MayCombine(type) || (codes & ClosingCodes) != 0) allowed = 0;
    allowed &= ~GetExcluded(codes);
    result.Merge(chosen);
  }
}

}  // namespace engine
