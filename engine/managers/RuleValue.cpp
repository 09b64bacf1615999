#include "engine/managers/RuleValue.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/Clamp.h"

namespace engine {

TDAT TDAT::OfInteger(int value) {
  TDAT result;
  result.FKind = TValueKind::Integer;
  result.FInteger = value;
  return result;
}

TDAT TDAT::OfReal(double value) {
  TDAT result;
  result.FKind = TValueKind::Real;
  result.FReal = value;
  return result;
}

TDAT TDAT::OfPlayer(storage::TPlayerId player) {
  TDAT result;
  result.FKind = TValueKind::Player;
  result.FId = static_cast<std::uint16_t>(player);
  return result;
}

TDAT TDAT::OfTeam(storage::TSide side) {
  TDAT result;
  result.FKind = TValueKind::Team;
  result.FSide = side;
  return result;
}

TDAT TDAT::OfSet(const RValueList* members) {
  TDAT result;
  result.FKind = TValueKind::Set;
  result.FMembers = members;
  return result;
}

TDAT TDAT::OfSymbol(int id, const RValueList* members) {
  TDAT result;
  result.FKind = TValueKind::Symbol;
  result.FId = static_cast<std::uint16_t>(id);
  result.FMembers = members;
  return result;
}

TDAT TDAT::OfRosterPlayer(storage::TSide side, storage::TRosterIndex player) {
  TDAT result;
  if (player == storage::TRosterIndex::None) return result;
  result.FKind = TValueKind::RosterPlayer;
  result.FSide = side;
  result.FIndex = player;
  return result;
}

int TDAT::GetInteger() const {
  return FKind == TValueKind::Real ? platform::ClampToInt(std::nearbyint(FReal)) : FInteger;
}

int TDAT::GetBattingSlot() const {
  constexpr int Slots = 9;
  // Like %, but for numbers that no integer holds.
  const int rest = FKind == TValueKind::Real ? platform::ClampToInt(std::fmod(FReal, Slots)) : FInteger % Slots;
  return (rest - 1 + Slots) % Slots + 1;
}

storage::TPosition TDAT::GetPosition() const {
  const int position = GetSymbolId() - symbols::FirstPosition + 1;
  const bool isPosition = position >= 1 && position <= ToInt(storage::TPosition::DesignatedHitter);
  return isPosition ? static_cast<storage::TPosition>(position) : storage::TPosition::None;
}

const std::vector<TDAT>& TDAT::GetMembers() const {
  static const std::vector<TDAT> none;
  return FMembers ? FMembers->Values : none;
}

int TDAT::GetDepth() const {
  return IsCollection() && FMembers ? FMembers->Depth : 0;
}

std::int64_t TDAT::GetSize() const {
  return IsCollection() && FMembers ? FMembers->Size : 0;
}

bool operator==(const TDAT& a, const TDAT& b) {
  if (a.IsNumber() && b.IsNumber()) return a.GetReal() == b.GetReal();
  if (a.FKind != b.FKind) return false;
  switch (a.FKind) {
    case TValueKind::Null: return true;
    case TValueKind::Player: return a.FId == b.FId;
    case TValueKind::Team: return a.FSide == b.FSide;
    case TValueKind::RosterPlayer: return a.FSide == b.FSide && a.FIndex == b.FIndex;
    case TValueKind::Symbol: return a.FId == b.FId && a.GetMembers() == b.GetMembers();
    default: return a.GetMembers() == b.GetMembers();
  }
}

bool Contains(const std::vector<TDAT>& members, const TDAT& value) {
  return !members.empty() && members.front().GetKind() == value.GetKind() &&
         std::find(members.begin(), members.end(), value) != members.end();
}

// Sets share their members, so a small one can stand for more than any number holds.
void RValueList::Measure() {
  constexpr std::int64_t largest = std::numeric_limits<int>::max();
  for (const TDAT& value : Values) {
    Depth = std::max(Depth, value.GetDepth() + 1);
    Size = std::min(Size + 1 + value.GetSize(), largest);
  }
}

bool RValueList::Add(const TDAT& value) {
  if (value.IsNull() || Contains(Values, value)) return true;
  if (!Values.empty() && Values.front().GetKind() != value.GetKind()) return false;
  Values.push_back(value);
  return true;
}

}  // namespace engine
