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

TDAT OfBase(int base) {
  return TDAT::OfSymbol(symbols::HomePlate + base);
}
TDAT OfPosition(int position) {
  return TDAT::OfSymbol(symbols::FirstPosition + position - 1);
}

}  // namespace

TDAT TRuleInterpreter::Compute(int operation) {
  if (operation == 0 || operation == 29) return {};
  if (operation <= 6 || (operation >= 25 && operation <= 28) || (operation >= 30 && operation <= 35)) {
    return Collection(operation);
  }
  if (operation <= 14 && operation != 9) return Arithmetic(operation);
  if (operation <= 24) return Logic(operation);
  if (operation <= 51 || operation == 64 || operation == 65 || operation == 85) return Situation(operation);
  if (operation >= 86 && operation <= 97) return Play(operation);
  if ((operation >= 52 && operation <= 57) || operation == 67 || operation == 70 || operation == 72 ||
      (operation >= 74 && operation <= 84)) {
    return TeamFact(operation);
  }
  if (operation == 66) {
    if (!Symbol(Entry(0))) return {};
    const int base = Entry(0).GetSymbolId() - symbols::HomePlate;
    if (base < 0 || base > 3) {
      Fail(TError::WrongOperand);
      return {};
    }
    return TDAT::OfRosterPlayer(FEngine.GetBattingSide(), FEngine.GetBase(base).Runner);
  }
  return PlayerFact(operation);
}

// A null operand makes the result null; one of another kind ends the run.
bool TRuleInterpreter::Number(const TDAT& value) {
  if (value.IsNumber()) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

bool TRuleInterpreter::Team(const TDAT& value) {
  if (value.GetKind() == TValueKind::Team) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

bool TRuleInterpreter::Player(const TDAT& value) {
  if (value.GetKind() == TValueKind::RosterPlayer) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

bool TRuleInterpreter::Symbol(const TDAT& value) {
  if (value.GetKind() == TValueKind::Symbol) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

TDAT TRuleInterpreter::Arithmetic(int operation) {
  const TDAT b = Entry(0);
  if (!Number(b)) return {};
  if (operation == 8) {
    return b.GetKind() == TValueKind::Real ? TDAT::OfReal(-b.GetReal()) : OfWide(-(0LL + b.GetInteger()));
  }
  const TDAT a = Entry(1);
  if (!Number(a)) return {};
  if (a.GetKind() == TValueKind::Integer && b.GetKind() == TValueKind::Integer) {
    const long long x = a.GetInteger(), y = b.GetInteger();
    if (operation == 10) return OfWide(x + y);
    if (operation == 11) return OfWide(x - y);
    if (operation == 12) return OfWide(x * y);
  }
  const double x = a.GetReal(), y = b.GetReal();
  switch (operation) {
    case 10:
      return TDAT::OfReal(x + y);
    case 11:
      return TDAT::OfReal(x - y);
    case 12:
      return TDAT::OfReal(x * y);
    case 13:
      return y == 0 ? TDAT() : TDAT::OfReal(x / y);
    default:
      return Power(x, y);
  }
}

TDAT TRuleInterpreter::Logic(int operation) {
  const TDAT b = Entry(0);
  if (operation == 9) return Symbol(b) ? TDAT::OfBoolean(!b.IsTrue()) : TDAT();
  const TDAT a = Entry(1);
  if (operation == 19 || operation == 20) {
    if (!Spend(std::min(a.GetSize(), b.GetSize()))) return {};
    return TDAT::OfBoolean((a == b) == (operation == 19));
  }
  if (operation <= 18) {
    if (!Symbol(a) || !Symbol(b)) return {};
    return TDAT::OfBoolean(operation <= 16 ? a.IsTrue() && b.IsTrue() : a.IsTrue() || b.IsTrue());
  }
  if (!Number(a) || !Number(b)) return {};
  const double x = a.GetReal(), y = b.GetReal();
  switch (operation) {
    case 21:
      return TDAT::OfBoolean(x < y);
    case 22:
      return TDAT::OfBoolean(x > y);
    case 23:
      return TDAT::OfBoolean(x <= y);
    default:
      return TDAT::OfBoolean(x >= y);
  }
}

TDAT TRuleInterpreter::Collection(int operation) {
  // Sets never hold integers.
  const auto asMember = [](const TDAT& value) {
    return value.GetKind() == TValueKind::Integer ? TDAT::OfReal(value.GetReal()) : value;
  };
  if (operation == 30) return MakeSet(NewList());
  const TDAT last = Entry(0);
  if (operation == 4) {
    RValueList& list = NewList();
    list.Add(asMember(last));
    return MakeSet(list);
  }
  if (operation == 31) {
    return last.IsCollection() ? TDAT::OfInteger(static_cast<int>(last.GetMembers().size())) : TDAT();
  }
  const TDAT first = Entry(1);
  const auto needsSet = [this](const TDAT& value) {
    if (!value.IsCollection() && !value.IsNull()) Fail(TError::WrongOperand);
    return value.IsCollection();
  };
  // Members 0 to count - 1 of the list, from the end backwards where asked.
  const auto pick = [this](const std::vector<TDAT>& members, int from, int count, bool backwards) {
    RValueList& list = NewList();
    for (int i = 0; i < count; ++i) {
      list.Values.push_back(members[static_cast<std::size_t>(backwards ? from + count - 1 - i : from + i)]);
    }
    return MakeSet(list);
  };
  switch (operation) {
    case 3: {
      if (!needsSet(first) || !Spend(first.GetSize())) return {};
      RValueList& list = NewList();
      list.Values = first.GetMembers();
      if (!list.Add(asMember(last))) Fail(TError::NoValue);
      return MakeSet(list);
    }
    case 6: {
      if (!needsSet(first) || !Number(last)) return {};
      const int n = last.GetInteger();
      const auto& members = first.GetMembers();
      return n >= 1 && n <= static_cast<int>(members.size()) ? members[static_cast<std::size_t>(n - 1)] : TDAT();
    }
    case 32:
    case 33: {
      if (!Number(first) || !needsSet(last)) return {};
      const auto& members = last.GetMembers();
      const int n = first.GetInteger(), size = static_cast<int>(members.size());
      const int count = n == std::numeric_limits<int>::min() ? size : std::min(size, std::abs(n));
      return pick(members, operation == 32 ? 0 : size - count, count, n < 0);
    }
    case 25:
      if (!needsSet(last) || !Spend(last.GetSize())) return {};
      return TDAT::OfBoolean(Contains(last.GetMembers(), first));
    case 26:
    case 28: {
      if (!needsSet(first) || !needsSet(last)) return {};
      if (!Spend(std::ssize(first.GetMembers()) * std::max<std::int64_t>(last.GetSize(), 1))) return {};
      RValueList& list = NewList();
      std::copy_if(first.GetMembers().begin(), first.GetMembers().end(), std::back_inserter(list.Values),
                   [&](const TDAT& value) { return Contains(last.GetMembers(), value) == (operation == 26); });
      return MakeSet(list);
    }
    case 27: {
      if (!needsSet(first) || !needsSet(last)) return {};
      if (!Spend(std::ssize(last.GetMembers()) * (first.GetSize() + last.GetSize()))) return {};
      RValueList& list = NewList();
      list.Values = first.GetMembers();
      for (const TDAT& value : last.GetMembers()) {
        if (!list.Add(value)) Fail(TError::NoValue);
      }
      return MakeSet(list);
    }
    case 5: {
      if (!needsSet(first) || last.IsNull()) return {};
      RValueList& list = NewList();
      for (const TDAT& value : first.GetMembers()) {
        if (Apply(last, {value}).IsTrue()) list.Values.push_back(value);
        if (HasFailed()) return {};
      }
      return MakeSet(list);
    }
    case 34: {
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
    default: {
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

TDAT TRuleInterpreter::Situation(int operation) {
  switch (operation) {
    case 37:
      return TDAT::OfTeam(TSide::Home);
    case 38:
      return TDAT::OfTeam(TSide::Visitors);
    case 39:
      return TDAT::OfTeam(FSide);
    case 40:
      return TDAT::OfTeam(storage::Other(FSide));
    case 41:
      return TDAT::OfTeam(FEngine.GetFieldingSide());
    case 42:
      return TDAT::OfTeam(FEngine.GetBattingSide());
    case 43:
      return TDAT::OfInteger(FEngine.GetInning());
    case 44:
      return TDAT::OfBoolean(FEngine.GetBattingSide() == TSide::Home);
    case 45:
      return TDAT::OfInteger(FEngine.GetOuts());
    case 46:
      return TDAT::OfInteger(FEngine.GetBalls());
    case 47:
      return TDAT::OfInteger(FEngine.GetStrikes());
    case 48:
      return TDAT::OfBoolean(FEngine.IsHoldingRunner());
    case 49:
      return TDAT::OfBoolean(FEngine.IsPitchingFromStretch());
    case 50:
      return TDAT::OfBoolean(!FEngine.IsInfieldBack());
    case 51:
      return TDAT::OfBoolean(FEngine.GetPlay().BatterReached);
    case 64:
      return TDAT::OfRosterPlayer(FEngine.GetBattingSide(), FEngine.GetBase(HomePlate).Runner);
    case 65: {
      const TSide side = FEngine.GetFieldingSide();
      return TDAT::OfRosterPlayer(side,
                                  FEngine.GetLineupCard(side).GetSlotPlayer(std::max(1, FEngine.GetBattingSlot(side))));
    }
    default:
      return TDAT::OfInteger(FEngine.GetBase(1).IsOccupied() + FEngine.GetBase(2).IsOccupied() +
                             FEngine.GetBase(3).IsOccupied());
  }
}

TDAT TRuleInterpreter::Play(int operation) {
  const RPlay& play = FEngine.GetPlay();
  if (!FEngine.IsPlayInProgress()) return {};
  const RInPlayDecision& decision = GetInPlayDecision(FEngine.GetPABaseSituation(), FDecision);
  switch (operation) {
    case 86:
      return TDAT::OfBoolean(play.HitBases != 0);
    case 87:
      return TDAT::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::HitAndRun);
    case 88:
      return TDAT::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::Bunt);
    case 89:
      return TDAT::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::Steal);
    case 90: {
      RValueList& list = NewList();
      for (int i = play.ThrowStart; i <= play.FieldingCount; ++i) {
        list.Add(OfPosition(static_cast<int>(play.FieldingCredits[i].Position)));
      }
      return MakeSet(list);
    }
    case 91: {
      if (play.FieldingCount == 0) return {};
      const TSide side = FEngine.GetFieldingSide();
      const TPosition position = play.FieldingCredits[static_cast<std::size_t>(play.FieldingCount)].Position;
      return TDAT::OfRosterPlayer(side, FEngine.GetFielder(side, position));
    }
    case 92:  // the furthest base that a runner may try for
      if (!decision.IsForOffense()) return {};
      for (int option = 4; option >= 2; --option) {
        if (decision.Buttons[static_cast<std::size_t>(option)] > 0) return OfBase(option % 4);
      }
      return {};
    case 93:
      return decision.IsForOffense() ? TDAT::OfBoolean(decision.Kind == RInPlayDecision::TKind::TrailingRunner)
                                     : TDAT();
    case 95: {  // the bases that the fielder may throw to
      if (!decision.IsForDefense()) return {};
      RValueList& list = NewList();
      for (int option = 1; option <= 4; ++option) {
        if (decision.Buttons[static_cast<std::size_t>(option)] > 0) list.Add(OfBase(option % 4));
      }
      return MakeSet(list);
    }
    case 96:
      return decision.IsForDefense() ? TDAT::OfBoolean(decision.Kind == RInPlayDecision::TKind::Cutoff) : TDAT();
    case 97:
      return play.ChosenOption != TPlayOption::Hold ? OfBase(static_cast<int>(play.ChosenOption) % 4) : TDAT();
    default: {  // 94: how well a runner can advance, seen with a manager's eye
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

TDAT TRuleInterpreter::TeamFact(int operation) {
  const bool hasTwoOperands = operation == 54 || operation == 67 || operation == 70 || operation == 72;
  const TDAT team = Entry(hasTwoOperands ? 1 : 0), other = Entry(0);
  if (!Team(team)) return {};
  const TSide side = team.GetSide();
  const TLineupCardForGame& card = FEngine.GetLineupCard(side);
  const auto at = [&](int position) {
    return TDAT::OfRosterPlayer(side, card.GetPositionPlayer(static_cast<TPosition>(position)));
  };
  switch (operation) {
    case 52:
      return TDAT::OfInteger(card.GetTeam() ? card.GetTeam()->GetOrganization().GetDataDisk().GetNumber() : 0);
    case 53:
      return TDAT::OfInteger(FEngine.GetRuns(side));
    case 54: {
      if (!Number(other)) return {};
      const bool isToBat = side == TSide::Home && FEngine.GetBattingSide() == TSide::Visitors;
      const int n = other.GetInteger();
      if (n < 1 || n > FEngine.GetInning() - (isToBat ? 1 : 0)) return {};
      return TDAT::OfInteger(FEngine.GetInnings()[static_cast<std::size_t>(n - 1)].Of(side).Runs);
    }
    case 55:
      return TDAT::OfBoolean(card.IsDHInEffect());
    case 56: {
      RValueList& list = NewList();
      list.Values.reserve(static_cast<std::size_t>(card.GetPlayerCount()));
      for (int i = 0; i < card.GetPlayerCount(); ++i) {
        list.Values.push_back(TDAT::OfRosterPlayer(side, static_cast<TRosterIndex>(i)));
      }
      return MakeSet(list);
    }
    case 57: {
      RValueList& list = NewList();
      const int last = card.IsDHInEffect() && side != FEngine.GetFieldingSide() ? 10 : 9;
      for (int position = 1; position <= last; ++position) {
        const TPlayerGameStatus* status = card.GetStatus(card.GetPositionPlayer(static_cast<TPosition>(position)));
        if (!status || status->Role != TRole::InGame) list.Values.push_back(OfPosition(position));
      }
      return MakeSet(list);
    }
    case 67: {
      if (!Number(other)) return {};
      const int slots = other.GetInteger();
      return slots >= 1 && slots <= 8 ? TDAT::OfRosterPlayer(side, FEngine.GetUpcomingBatter(side, slots)) : TDAT();
    }
    case 70: {
      if (!Symbol(other)) return {};
      const int position = other.GetSymbolId() - symbols::FirstPosition + 1;
      return position >= 1 && position <= 10 ? at(position) : TDAT();
    }
    case 72:
      return Number(other) ? TDAT::OfRosterPlayer(side, card.GetSlotPlayer(other.GetBattingSlot())) : TDAT();
    case 74:
      return at(1);
    case 75: {
      const storage::TPlayerStats* stats = card.GetPlayerStats(card.GetPositionPlayer(TPosition::Pitcher));
      return stats ? TDAT::OfBoolean(stats->StartingPosition() == TPosition::Pitcher) : TDAT();
    }
    case 84:
      return card.IsDHInEffect() ? at(10) : TDAT();
    default:
      return at(operation - 74);
  }
}

}  // namespace engine
