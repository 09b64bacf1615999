// What the rules can compute: arithmetic, logic, sets, and the game's situation. Facts about players stand in
// RuleFacts.cpp.

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/game/InPlayDecisions.h"
#include "engine/managers/RuleInterpreter.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace engine {

namespace {

TDAT OfWide(long long value) {
  const bool fits = value >= std::numeric_limits<int>::min() && value <= std::numeric_limits<int>::max();
  return fits ? TDAT::OfInteger(static_cast<int>(value)) : TDAT::OfReal(static_cast<double>(value));
}

TDAT Power(double base, double exponent) {
  return base > 0 ? TDAT::OfReal(std::exp(std::log(base) * exponent)) : TDAT();
}

// The base that a runner tries for, or that a throw goes to.
TDAT OfBase(TPlayOption option) {
  return TDAT::OfSymbol(symbols::HomePlate + (option == TPlayOption::Home ? HomePlate : static_cast<int>(option)));
}

}  // namespace

TDAT TRuleInterpreter::Compute(TRuleOpcode operation, TOpcodeGroup group) {
  switch (group) {
    case TOpcodeGroup::Arithmetic: return Arithmetic(operation);
    case TOpcodeGroup::Logic: return Logic(operation);
    case TOpcodeGroup::Collection: return Collection(operation);
    case TOpcodeGroup::Situation: return Situation(operation);
    case TOpcodeGroup::Play: return Play(operation);
    case TOpcodeGroup::Team: return TeamFact(operation);
    case TOpcodeGroup::Player: return PlayerFact(operation);
    default: return {};
  }
}

bool TRuleInterpreter::HasKind(const TDAT& value, bool hasIt) {
  if (!hasIt && !value.IsNull()) Fail(TError::WrongOperand);
  return hasIt;
}

TDAT TRuleInterpreter::Arithmetic(TRuleOpcode operation) {
  const TDAT b = Entry(0);
  if (!Number(b)) return {};
  if (operation == TRuleOpcode::Negate) {
    return b.GetKind() == TValueKind::Real ? TDAT::OfReal(-b.GetReal()) : OfWide(-(0LL + b.GetInteger()));
  }
  const TDAT a = Entry(1);
  if (!Number(a)) return {};
  if (a.GetKind() == TValueKind::Integer && b.GetKind() == TValueKind::Integer) {
    const long long x = a.GetInteger(), y = b.GetInteger();
    if (operation == TRuleOpcode::Add) return OfWide(x + y);
    if (operation == TRuleOpcode::Subtract) return OfWide(x - y);
    if (operation == TRuleOpcode::Multiply) return OfWide(x * y);
  }
  const double x = a.GetReal(), y = b.GetReal();
  switch (operation) {
    case TRuleOpcode::Add: return TDAT::OfReal(x + y);
    case TRuleOpcode::Subtract: return TDAT::OfReal(x - y);
    case TRuleOpcode::Multiply: return TDAT::OfReal(x * y);
    case TRuleOpcode::Divide: return y == 0 ? TDAT() : TDAT::OfReal(x / y);
    default:  // Power
      return Power(x, y);
  }
}

TDAT TRuleInterpreter::Logic(TRuleOpcode operation) {
  const TDAT b = Entry(0);
  if (operation == TRuleOpcode::Not) return Symbol(b) ? TDAT::OfBoolean(!b.IsTrue()) : TDAT();
  const TDAT a = Entry(1);
  if (operation == TRuleOpcode::Equal || operation == TRuleOpcode::Unequal) {
    if (!Spend(std::min(a.GetSize(), b.GetSize()))) return {};
    return TDAT::OfBoolean((a == b) == (operation == TRuleOpcode::Equal));
  }
  if (operation <= TRuleOpcode::OtherOr) {
    if (!Symbol(a) || !Symbol(b)) return {};
    return TDAT::OfBoolean(operation <= TRuleOpcode::OtherAnd ? a.IsTrue() && b.IsTrue() : a.IsTrue() || b.IsTrue());
  }
  if (!Number(a) || !Number(b)) return {};
  const double x = a.GetReal(), y = b.GetReal();
  switch (operation) {
    case TRuleOpcode::Less: return TDAT::OfBoolean(x < y);
    case TRuleOpcode::Greater: return TDAT::OfBoolean(x > y);
    case TRuleOpcode::AtMost: return TDAT::OfBoolean(x <= y);
    default:  // AtLeast
      return TDAT::OfBoolean(x >= y);
  }
}

TDAT TRuleInterpreter::Collection(TRuleOpcode operation) {
  // Sets never hold integers.
  const auto asMember = [](const TDAT& value) {
    return value.GetKind() == TValueKind::Integer ? TDAT::OfReal(value.GetReal()) : value;
  };
  if (operation == TRuleOpcode::EmptySet) return MakeSet(NewList());
  const TDAT last = Entry(0);
  if (operation == TRuleOpcode::SetOf) {
    RValueList& list = NewList();
    list.Add(asMember(last));
    return MakeSet(list);
  }
  if (operation == TRuleOpcode::CountMembers) {
    return last.IsCollection() ? TDAT::OfInteger(static_cast<int>(last.GetMembers().size())) : TDAT();
  }
  const TDAT first = Entry(1);
  const auto needsSet = [this](const TDAT& value) { return HasKind(value, value.IsCollection()); };
  // A set of `count` members from the one at `from` on, in their order or in reverse.
  const auto pick = [this](const std::vector<TDAT>& members, int from, int count, bool backwards) {
    RValueList& list = NewList();
    for (int i = 0; i < count; ++i) {
      list.Values.push_back(members[static_cast<std::size_t>(backwards ? from + count - 1 - i : from + i)]);
    }
    return MakeSet(list);
  };
  switch (operation) {
    case TRuleOpcode::SetWith: {
      if (!needsSet(first) || !Spend(first.GetSize())) return {};
      RValueList& list = NewList();
      list.Values = first.GetMembers();
      if (!list.Add(asMember(last))) Fail(TError::NoValue);
      return MakeSet(list);
    }
    case TRuleOpcode::Member: {
      if (!needsSet(first) || !Number(last)) return {};
      const int n = last.GetInteger();
      const auto& members = first.GetMembers();
      return n >= 1 && n <= static_cast<int>(members.size()) ? members[static_cast<std::size_t>(n - 1)] : TDAT();
    }
    case TRuleOpcode::FirstMembers:
    case TRuleOpcode::LastMembers: {
      if (!Number(first) || !needsSet(last)) return {};
      const auto& members = last.GetMembers();
      const int n = first.GetInteger(), size = static_cast<int>(members.size());
      const int count = n == std::numeric_limits<int>::min() ? size : std::min(size, std::abs(n));
      return pick(members, operation == TRuleOpcode::FirstMembers ? 0 : size - count, count, n < 0);
    }
    case TRuleOpcode::IsMember:
      if (!needsSet(last) || !Spend(last.GetSize())) return {};
      return TDAT::OfBoolean(Contains(last.GetMembers(), first));
    case TRuleOpcode::Intersection:
    case TRuleOpcode::Difference: {
      if (!needsSet(first) || !needsSet(last)) return {};
      if (!Spend(std::ssize(first.GetMembers()) * std::max<std::int64_t>(last.GetSize(), 1))) return {};
      RValueList& list = NewList();
      std::copy_if(first.GetMembers().begin(), first.GetMembers().end(), std::back_inserter(list.Values),
                   [&](const TDAT& value) {
                     return Contains(last.GetMembers(), value) == (operation == TRuleOpcode::Intersection);
                   });
      return MakeSet(list);
    }
    case TRuleOpcode::Union: {
      if (!needsSet(first) || !needsSet(last)) return {};
      if (!Spend(std::ssize(last.GetMembers()) * (first.GetSize() + last.GetSize()))) return {};
      RValueList& list = NewList();
      list.Values = first.GetMembers();
      for (const TDAT& value : last.GetMembers()) {
        if (!list.Add(value)) Fail(TError::NoValue);
      }
      return MakeSet(list);
    }
    case TRuleOpcode::Filter: {
      if (!needsSet(first) || last.IsNull()) return {};
      RValueList& list = NewList();
      for (const TDAT& value : first.GetMembers()) {
        if (Apply(last, {value}).IsTrue()) list.Values.push_back(value);
        if (HasFailed()) return {};
      }
      return MakeSet(list);
    }
    case TRuleOpcode::Sort: {
      const TDAT collection = Entry(2);
      if (!needsSet(collection) || first.IsNull()) return {};
      std::vector<std::pair<double, TDAT>> sorted;
      for (const TDAT& value : collection.GetMembers()) {
        const TDAT key = Apply(first, {value});
        if (HasFailed()) return {};
        if (Number(key)) sorted.emplace_back(key.GetReal(), value);
      }
      std::reverse(sorted.begin(), sorted.end());  // equals come out in reverse
      const bool ascending = last.GetSymbolId() == symbols::Ascending;
      std::stable_sort(sorted.begin(), sorted.end(), [ascending](const auto& a, const auto& b) {
        return ascending ? a.first < b.first : b.first < a.first;
      });
      RValueList& list = NewList();
      for (const auto& [key, value] : sorted) list.Values.push_back(value);
      return MakeSet(list);
    }
    default: {  // Fold
      const TDAT collection = Entry(2);
      if (!needsSet(collection) || last.IsNull()) return {};
      TDAT result = first;
      for (const TDAT& value : collection.GetMembers()) {
        result = Apply(last, {result, value});
        if (HasFailed()) return {};
      }
      return result;
    }
  }
}

TDAT TRuleInterpreter::Situation(TRuleOpcode operation) {
  switch (operation) {
    case TRuleOpcode::HomeTeam: return TDAT::OfTeam(TSide::Home);
    case TRuleOpcode::VisitingTeam: return TDAT::OfTeam(TSide::Visitors);
    case TRuleOpcode::OwnTeam: return TDAT::OfTeam(FSide);
    case TRuleOpcode::OtherTeam: return TDAT::OfTeam(storage::Other(FSide));
    case TRuleOpcode::FieldingTeam: return TDAT::OfTeam(FEngine.GetFieldingSide());
    case TRuleOpcode::BattingTeam: return TDAT::OfTeam(FEngine.GetBattingSide());
    case TRuleOpcode::Inning: return TDAT::OfInteger(FEngine.GetInning());
    case TRuleOpcode::IsBottomHalf: return TDAT::OfBoolean(FEngine.GetBattingSide() == TSide::Home);
    case TRuleOpcode::Outs: return TDAT::OfInteger(FEngine.GetOuts());
    case TRuleOpcode::Balls: return TDAT::OfInteger(FEngine.GetBalls());
    case TRuleOpcode::Strikes: return TDAT::OfInteger(FEngine.GetStrikes());
    case TRuleOpcode::IsHolding: return TDAT::OfBoolean(FEngine.IsHoldingRunner());
    case TRuleOpcode::IsStretching: return TDAT::OfBoolean(FEngine.IsPitchingFromStretch());
    case TRuleOpcode::IsInfieldIn: return TDAT::OfBoolean(!FEngine.IsInfieldBack());
    case TRuleOpcode::HasBatterReached: return TDAT::OfBoolean(FEngine.GetPlay().BatterReached);
    case TRuleOpcode::Batter: return TDAT::OfRosterPlayer(FEngine.GetBattingSide(), FEngine.GetBase(HomePlate).Runner);
    case TRuleOpcode::FieldersLastBatter: {
      const TSide side = FEngine.GetFieldingSide();
      return TDAT::OfRosterPlayer(side,
                                  FEngine.GetLineupCard(side).GetSlotPlayer(std::max(1, FEngine.GetBattingSlot(side))));
    }
    case TRuleOpcode::RunnerOn: {
      if (!Symbol(Entry(0))) return {};
      const int base = Entry(0).GetSymbolId() - symbols::HomePlate;
      if (!HasKind(Entry(0), base >= HomePlate && base <= 3)) return {};
      return TDAT::OfRosterPlayer(FEngine.GetBattingSide(), FEngine.GetBase(base).Runner);
    }
    default:  // RunnerCount
      return TDAT::OfInteger(FEngine.GetBase(1).IsOccupied() + FEngine.GetBase(2).IsOccupied() +
                             FEngine.GetBase(3).IsOccupied());
  }
}

TDAT TRuleInterpreter::Play(TRuleOpcode operation) {
  const RPlay& play = FEngine.GetPlay();
  if (!FEngine.IsPlayInProgress()) return {};
  const RInPlayDecision& decision = GetInPlayDecision(FEngine.GetPABaseSituation(), FDecision);
  switch (operation) {
    case TRuleOpcode::WasHit: return TDAT::OfBoolean(play.HitBases != 0);
    case TRuleOpcode::WasHitAndRun: return TDAT::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::HitAndRun);
    case TRuleOpcode::WasBunt: return TDAT::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::Bunt);
    case TRuleOpcode::WasSteal: return TDAT::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::Steal);
    case TRuleOpcode::BallHandlers: {
      RValueList& list = NewList();
      for (int i = play.ThrowStart; i <= play.FieldingCount; ++i) {
        list.Add(TDAT::OfPosition(play.GetCreditPosition(i)));
      }
      return MakeSet(list);
    }
    case TRuleOpcode::BallHolder: {
      if (play.FieldingCount == 0) return {};
      const TSide side = FEngine.GetFieldingSide();
      return TDAT::OfRosterPlayer(side, FEngine.GetFielder(side, play.GetLastCreditPosition()));
    }
    case TRuleOpcode::FurthestBase:
      if (!decision.IsForOffense()) return {};
      for (const auto option : {TPlayOption::Home, TPlayOption::Third, TPlayOption::Second}) {
        if (decision.Offers(option)) return OfBase(option);
      }
      return {};
    case TRuleOpcode::IsTrailingRunner:
      return decision.IsForOffense() ? TDAT::OfBoolean(decision.Kind == RInPlayDecision::TKind::TrailingRunner)
                                     : TDAT();
    case TRuleOpcode::ThrowTargets: {
      if (!decision.IsForDefense()) return {};
      RValueList& list = NewList();
      for (const auto option : {TPlayOption::First, TPlayOption::Second, TPlayOption::Third, TPlayOption::Home}) {
        if (decision.Offers(option)) list.Add(OfBase(option));
      }
      return MakeSet(list);
    }
    case TRuleOpcode::IsCutoff:
      return decision.IsForDefense() ? TDAT::OfBoolean(decision.Kind == RInPlayDecision::TKind::Cutoff) : TDAT();
    case TRuleOpcode::BaseThrownTo: return play.ChosenOption != TPlayOption::Hold ? OfBase(play.ChosenOption) : TDAT();
    default: {  // AdvanceRating: a manager misjudges it a little
      if (!Player(Entry(0))) return {};
      const TDAT player = Entry(0);
      constexpr int Misjudged[] = {0, 0, 0, 1, 2, -1, -1, -2, -2, -3};
      for (std::size_t base = 0; base < play.BasesBefore.size(); ++base) {
        if (player.GetSide() != FEngine.GetBattingSide() || play.BasesBefore[base].Runner != player.GetRosterIndex()) {
          continue;
        }
        return TDAT::OfInteger(play.AdvanceRatings[base] + Misjudged[10 * (FSeed & 0xffff) / 65536]);
      }
      return {};
    }
  }
}

TDAT TRuleInterpreter::TeamFact(TRuleOpcode operation) {
  const TDAT team = Entry(GetOpcodeInfo(operation).Arity - 1), other = Entry(0);
  if (!Team(team)) return {};
  const TSide side = team.GetSide();
  const TLineupCardForGame& card = FEngine.GetLineupCard(side);
  const auto at = [&](TPosition position) { return TDAT::OfRosterPlayer(side, card.GetPositionPlayer(position)); };
  switch (operation) {
    case TRuleOpcode::DataDisk:
      return TDAT::OfInteger(card.GetTeam() ? card.GetTeam()->GetOrganization().GetDataDisk().GetNumber() : 0);
    case TRuleOpcode::Runs: return TDAT::OfInteger(FEngine.GetRuns(side));
    case TRuleOpcode::RunsInInning: {
      if (!Number(other)) return {};
      const bool isToBat = side == TSide::Home && FEngine.GetBattingSide() == TSide::Visitors;
      const int n = other.GetInteger();
      if (n < 1 || n > FEngine.GetInning() - (isToBat ? 1 : 0)) return {};
      return TDAT::OfInteger(FEngine.GetInnings()[static_cast<std::size_t>(n - 1)].Of(side).Runs);
    }
    case TRuleOpcode::UsesDH: return TDAT::OfBoolean(card.IsDHInEffect());
    case TRuleOpcode::Roster: {
      RValueList& list = NewList();
      list.Values.reserve(static_cast<std::size_t>(card.GetPlayerCount()));
      for (int i = 0; i < card.GetPlayerCount(); ++i) {
        list.Values.push_back(TDAT::OfRosterPlayer(side, static_cast<TRosterIndex>(i)));
      }
      return MakeSet(list);
    }
    case TRuleOpcode::OpenPositions: {
      RValueList& list = NewList();
      const int last = card.IsDHInEffect() && side != FEngine.GetFieldingSide() ? FielderCount + 1 : FielderCount;
      for (int i = 1; i <= last; ++i) {
        const auto position = static_cast<TPosition>(i);
        const TPlayerGameStatus* status = card.GetStatus(card.GetPositionPlayer(position));
        if (!status || status->Role != TRole::InGame) list.Values.push_back(TDAT::OfPosition(position));
      }
      return MakeSet(list);
    }
    case TRuleOpcode::BatterDue: {
      if (!Number(other)) return {};
      const int slots = other.GetInteger();
      return slots >= 1 && slots < BattingSlots ? TDAT::OfRosterPlayer(side, FEngine.GetUpcomingBatter(side, slots))
                                                : TDAT();
    }
    case TRuleOpcode::PlayerAt:
      return Symbol(other) && other.GetPosition() != TPosition::None ? at(other.GetPosition()) : TDAT();
    case TRuleOpcode::PlayerInSlot:
      return Number(other) ? TDAT::OfRosterPlayer(side, card.GetSlotPlayer(other.GetBattingSlot())) : TDAT();
    case TRuleOpcode::Pitcher: return at(TPosition::Pitcher);
    case TRuleOpcode::IsStarterPitching: {
      const storage::TPlayerStats* stats = card.GetPlayerStats(card.GetPositionPlayer(TPosition::Pitcher));
      return stats ? TDAT::OfBoolean(stats->StartingPosition() == TPosition::Pitcher) : TDAT();
    }
    case TRuleOpcode::DesignatedHitter: return card.IsDHInEffect() ? at(TPosition::DesignatedHitter) : TDAT();
    default:  // Catcher to RightFielder
      return at(static_cast<TPosition>(ToInt(TPosition::Catcher) + (operation - TRuleOpcode::Catcher)));
  }
}

}  // namespace engine
