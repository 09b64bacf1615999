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

TRuleValue OfWide(long long value) {
  const bool fits = value >= std::numeric_limits<int>::min() && value <= std::numeric_limits<int>::max();
  return fits ? TRuleValue::OfInteger(static_cast<int>(value)) : TRuleValue::OfReal(static_cast<double>(value));
}

TRuleValue Power(double base, double exponent) {
  return base > 0 ? TRuleValue::OfReal(std::exp(std::log(base) * exponent)) : TRuleValue();
}

TRuleValue OfBase(int base) {
  return TRuleValue::OfSymbol(symbols::HomePlate + base);
}
TRuleValue OfPosition(int position) {
  return TRuleValue::OfSymbol(symbols::FirstPosition + position - 1);
}

}  // namespace

TRuleValue TRuleInterpreter::Compute(int operation) {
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
    return TRuleValue::OfRosterPlayer(FEngine.GetBattingSide(), FEngine.GetBase(base).Runner);
  }
  return PlayerFact(operation);
}

// A null operand makes the result null; one of another kind ends the run.
bool TRuleInterpreter::Number(const TRuleValue& value) {
  if (value.IsNumber()) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

bool TRuleInterpreter::Team(const TRuleValue& value) {
  if (value.GetKind() == TValueKind::Team) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

bool TRuleInterpreter::Player(const TRuleValue& value) {
  if (value.GetKind() == TValueKind::RosterPlayer) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

bool TRuleInterpreter::Symbol(const TRuleValue& value) {
  if (value.GetKind() == TValueKind::Symbol) return true;
  if (!value.IsNull()) Fail(TError::WrongOperand);
  return false;
}

TRuleValue TRuleInterpreter::Arithmetic(int operation) {
  const TRuleValue b = Entry(0);
  if (!Number(b)) return {};
  if (operation == 8) {
    return b.GetKind() == TValueKind::Real ? TRuleValue::OfReal(-b.GetReal()) : OfWide(-(0LL + b.GetInteger()));
  }
  const TRuleValue a = Entry(1);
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
      return TRuleValue::OfReal(x + y);
    case 11:
      return TRuleValue::OfReal(x - y);
    case 12:
      return TRuleValue::OfReal(x * y);
    case 13:
      return y == 0 ? TRuleValue() : TRuleValue::OfReal(x / y);
    default:
      return Power(x, y);
  }
}

TRuleValue TRuleInterpreter::Logic(int operation) {
  const TRuleValue b = Entry(0);
  if (operation == 9) return Symbol(b) ? TRuleValue::OfBoolean(!b.IsTrue()) : TRuleValue();
  const TRuleValue a = Entry(1);
  if (operation == 19 || operation == 20) {
    if (!Spend(std::min(a.GetSize(), b.GetSize()))) return {};
    return TRuleValue::OfBoolean((a == b) == (operation == 19));
  }
  if (operation <= 18) {
    if (!Symbol(a) || !Symbol(b)) return {};
    return TRuleValue::OfBoolean(operation <= 16 ? a.IsTrue() && b.IsTrue() : a.IsTrue() || b.IsTrue());
  }
  if (!Number(a) || !Number(b)) return {};
  const double x = a.GetReal(), y = b.GetReal();
  switch (operation) {
    case 21:
      return TRuleValue::OfBoolean(x < y);
    case 22:
      return TRuleValue::OfBoolean(x > y);
    case 23:
      return TRuleValue::OfBoolean(x <= y);
    default:
      return TRuleValue::OfBoolean(x >= y);
  }
}

TRuleValue TRuleInterpreter::Collection(int operation) {
  // Sets never hold integers.
  const auto asMember = [](const TRuleValue& value) {
    return value.GetKind() == TValueKind::Integer ? TRuleValue::OfReal(value.GetReal()) : value;
  };
  if (operation == 30) return MakeSet(NewList());
  const TRuleValue last = Entry(0);
  if (operation == 4) {
    RValueList& list = NewList();
    list.Add(asMember(last));
    return MakeSet(list);
  }
  if (operation == 31) {
    return last.IsCollection() ? TRuleValue::OfInteger(static_cast<int>(last.GetMembers().size())) : TRuleValue();
  }
  const TRuleValue first = Entry(1);
  const auto needsSet = [this](const TRuleValue& value) {
    if (!value.IsCollection() && !value.IsNull()) Fail(TError::WrongOperand);
    return value.IsCollection();
  };
  // Members 0 to count - 1 of the list, from the end backwards where asked.
  const auto pick = [this](const std::vector<TRuleValue>& members, int from, int count, bool backwards) {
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
      return n >= 1 && n <= static_cast<int>(members.size()) ? members[static_cast<std::size_t>(n - 1)] : TRuleValue();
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
      return TRuleValue::OfBoolean(Contains(last.GetMembers(), first));
    case 26:
    case 28: {
      if (!needsSet(first) || !needsSet(last)) return {};
      if (!Spend(std::ssize(first.GetMembers()) * std::max<std::int64_t>(last.GetSize(), 1))) return {};
      RValueList& list = NewList();
      std::copy_if(first.GetMembers().begin(), first.GetMembers().end(), std::back_inserter(list.Values),
                   [&](const TRuleValue& value) { return Contains(last.GetMembers(), value) == (operation == 26); });
      return MakeSet(list);
    }
    case 27: {
      if (!needsSet(first) || !needsSet(last)) return {};
      if (!Spend(std::ssize(last.GetMembers()) * (first.GetSize() + last.GetSize()))) return {};
      RValueList& list = NewList();
      list.Values = first.GetMembers();
      for (const TRuleValue& value : last.GetMembers()) {
        if (!list.Add(value)) Fail(TError::NoValue);
      }
      return MakeSet(list);
    }
    case 5: {
      if (!needsSet(first) || last.IsNull()) return {};
      RValueList& list = NewList();
      for (const TRuleValue& value : first.GetMembers()) {
        if (Apply(last, {value}).IsTrue()) list.Values.push_back(value);
        if (HasFailed()) return {};
      }
      return MakeSet(list);
    }
    case 34: {
      const TRuleValue collection = Entry(2);
      if (!needsSet(collection) || first.IsNull()) return {};
      std::vector<std::pair<double, TRuleValue>> sorted;
      for (const TRuleValue& value : collection.GetMembers()) {
        const TRuleValue key = Apply(first, {value});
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
      const TRuleValue collection = Entry(2);
      if (!needsSet(collection) || last.IsNull()) return {};
      TRuleValue result = first;
      for (const TRuleValue& value : collection.GetMembers()) {
        result = Apply(last, {result, value});
        if (HasFailed()) return {};
      }
      return result;
    }
  }
}

TRuleValue TRuleInterpreter::Situation(int operation) {
  switch (operation) {
    case 37:
      return TRuleValue::OfTeam(TSide::Home);
    case 38:
      return TRuleValue::OfTeam(TSide::Visitors);
    case 39:
      return TRuleValue::OfTeam(FSide);
    case 40:
      return TRuleValue::OfTeam(storage::Other(FSide));
    case 41:
      return TRuleValue::OfTeam(FEngine.GetFieldingSide());
    case 42:
      return TRuleValue::OfTeam(FEngine.GetBattingSide());
    case 43:
      return TRuleValue::OfInteger(FEngine.GetInning());
    case 44:
      return TRuleValue::OfBoolean(FEngine.GetBattingSide() == TSide::Home);
    case 45:
      return TRuleValue::OfInteger(FEngine.GetOuts());
    case 46:
      return TRuleValue::OfInteger(FEngine.GetBalls());
    case 47:
      return TRuleValue::OfInteger(FEngine.GetStrikes());
    case 48:
      return TRuleValue::OfBoolean(FEngine.IsHoldingRunner());
    case 49:
      return TRuleValue::OfBoolean(FEngine.IsPitchingFromStretch());
    case 50:
      return TRuleValue::OfBoolean(!FEngine.IsInfieldBack());
    case 51:
      return TRuleValue::OfBoolean(FEngine.GetPlay().BatterReached);
    case 64:
      return TRuleValue::OfRosterPlayer(FEngine.GetBattingSide(), FEngine.GetBase(0).Runner);
    case 65: {
      const TSide side = FEngine.GetFieldingSide();
      return TRuleValue::OfRosterPlayer(side,
                                        FEngine.GetCard(side).GetSlotPlayer(std::max(1, FEngine.GetBattingSlot(side))));
    }
    default:
      return TRuleValue::OfInteger(FEngine.GetBase(1).IsOccupied() + FEngine.GetBase(2).IsOccupied() +
                                   FEngine.GetBase(3).IsOccupied());
  }
}

TRuleValue TRuleInterpreter::Play(int operation) {
  const RPlay& play = FEngine.GetPlay();
  if (!FEngine.IsPlayInProgress()) return {};
  const RInPlayDecision& decision = GetInPlayDecision(FEngine.GetPABaseSituation(), FDecision);
  switch (operation) {
    case 86:
      return TRuleValue::OfBoolean(play.HitBases != 0);
    case 87:
      return TRuleValue::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::HitAndRun);
    case 88:
      return TRuleValue::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::Bunt);
    case 89:
      return TRuleValue::OfBoolean(FEngine.GetOffensivePlay() == TOffensivePlay::Steal);
    case 90: {
      RValueList& list = NewList();
      for (int i = play.ThrowStart; i <= play.CreditCount; ++i) {
        list.Add(OfPosition(static_cast<int>(play.Credits[static_cast<std::size_t>(i)].Position)));
      }
      return MakeSet(list);
    }
    case 91: {
      if (play.CreditCount == 0) return {};
      const TSide side = FEngine.GetFieldingSide();
      const TPosition position = play.Credits[static_cast<std::size_t>(play.CreditCount)].Position;
      return TRuleValue::OfRosterPlayer(side, FEngine.GetFielder(side, position));
    }
    case 92:  // the furthest base that a runner may try for
      if (!decision.IsForOffense()) return {};
      for (int option = 4; option >= 2; --option) {
        if (decision.Buttons[static_cast<std::size_t>(option)] > 0) return OfBase(option % 4);
      }
      return {};
    case 93:
      return decision.IsForOffense() ? TRuleValue::OfBoolean((decision.Flags & 2) != 0) : TRuleValue();
    case 95: {  // the bases that the fielder may throw to
      if (!decision.IsForDefense()) return {};
      RValueList& list = NewList();
      for (int option = 1; option <= 4; ++option) {
        if (decision.Buttons[static_cast<std::size_t>(option)] > 0) list.Add(OfBase(option % 4));
      }
      return MakeSet(list);
    }
    case 96:
      return decision.IsForDefense() ? TRuleValue::OfBoolean((decision.Flags & 16) != 0) : TRuleValue();
    case 97:
      return play.ChosenOption >= 1 && play.ChosenOption <= 4 ? OfBase(play.ChosenOption % 4) : TRuleValue();
    default: {  // 94: how well a runner can advance, seen with a manager's eye
      if (!Player(Entry(0))) return {};
      const TRuleValue player = Entry(0);
      constexpr int Misjudged[] = {0, 0, 0, 1, 2, -1, -1, -2, -2, -3};
      for (std::size_t base = 0; base < play.BasesBefore.size(); ++base) {
        if (player.GetSide() != FEngine.GetBattingSide() || play.BasesBefore[base].Runner != player.GetRosterIndex()) {
          continue;
        }
        return TRuleValue::OfInteger(play.AdvanceRatings[base] + Misjudged[10 * (FSeed & 0xffff) / 65536]);
      }
      return {};
    }
  }
}

TRuleValue TRuleInterpreter::TeamFact(int operation) {
  const bool hasTwoOperands = operation == 54 || operation == 67 || operation == 70 || operation == 72;
  const TRuleValue team = Entry(hasTwoOperands ? 1 : 0), other = Entry(0);
  if (!Team(team)) return {};
  const TSide side = team.GetSide();
  const TLineupCardForGame& card = FEngine.GetCard(side);
  const auto at = [&](int position) {
    return TRuleValue::OfRosterPlayer(side, card.GetPositionPlayer(static_cast<TPosition>(position)));
  };
  switch (operation) {
    case 52:
      return TRuleValue::OfInteger(card.GetTeam() ? card.GetTeam()->GetOrganization().GetDataDisk().GetNumber() : 0);
    case 53:
      return TRuleValue::OfInteger(FEngine.GetRuns(side));
    case 54: {
      if (!Number(other)) return {};
      const bool isToBat = side == TSide::Home && FEngine.GetBattingSide() == TSide::Visitors;
      const int n = other.GetInteger();
      if (n < 1 || n > FEngine.GetInning() - (isToBat ? 1 : 0)) return {};
      return TRuleValue::OfInteger(FEngine.GetInnings()[static_cast<std::size_t>(n - 1)].Of(side).Runs);
    }
    case 55:
      return TRuleValue::OfBoolean(card.IsDHInEffect());
    case 56: {
      RValueList& list = NewList();
      list.Values.reserve(static_cast<std::size_t>(card.GetPlayerCount()));
      for (int i = 0; i < card.GetPlayerCount(); ++i) {
        list.Values.push_back(TRuleValue::OfRosterPlayer(side, static_cast<TRosterIndex>(i)));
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
      return slots >= 1 && slots <= 8 ? TRuleValue::OfRosterPlayer(side, FEngine.GetUpcomingBatter(side, slots))
                                      : TRuleValue();
    }
    case 70: {
      if (!Symbol(other)) return {};
      const int position = other.GetSymbolId() - symbols::FirstPosition + 1;
      return position >= 1 && position <= 10 ? at(position) : TRuleValue();
    }
    case 72:
      return Number(other) ? TRuleValue::OfRosterPlayer(side, card.GetSlotPlayer(other.GetBattingSlot()))
                           : TRuleValue();
    case 74:
      return at(1);
    case 75: {
      const storage::TPlayerStats* stats = card.GetPlayerStats(card.GetPositionPlayer(TPosition::Pitcher));
      return stats ? TRuleValue::OfBoolean(stats->StartingPosition() == TPosition::Pitcher) : TRuleValue();
    }
    case 84:
      return card.IsDHInEffect() ? at(10) : TRuleValue();
    default:
      return at(operation - 74);
  }
}

}  // namespace engine
