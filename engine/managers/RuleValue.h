#pragma once

#include <cstdint>
#include <vector>

#include "storage/files/Ids.h"

namespace engine {

struct RValueList;

enum class TValueKind : std::uint8_t { Null, Integer, Real, Player, Team, Set, Symbol, RosterPlayer };

// The constants that every manager's rules know. Symbols from 296 on are a manager's own.
namespace symbols {
constexpr int False = 256, True = 257;
constexpr int FirstPosition = 258;  // the pitcher; the designated hitter is 267
constexpr int HomePlate = 268, FirstBase = 269, SecondBase = 270, ThirdBase = 271;
constexpr int RightHand = 272, LeftHand = 273, BothHands = 274;
constexpr int MarkW = 275, MarkX = 276, MarkY = 277, MarkZ = 278, MarkG = 279, MarkH = 280, MarkL = 281, MarkM = 282;
constexpr int HitBatsmanMark = 283, BalkMark = 284;
constexpr int Itchy = 285, Rested = 286, Ready = 287, Tired = 288, WornOut = 289;
constexpr int Ascending = 290;
constexpr int FirstPlatoonType = 292;
constexpr int Last = 295;
}  // namespace symbols

// What a computer manager's rules work with. Copies are cheap; the members of sets and symbols belong to the compiled
// manager or to the interpreter, and live as long as the decision.
class TDAT {
public:
  TDAT() = default;
  static TDAT OfInteger(int value);
  static TDAT OfReal(double value);
  static TDAT OfPlayer(storage::TPlayerId player);  // named by the rules, to be found on a roster
  static TDAT OfTeam(storage::TSide side);
  static TDAT OfSet(const RValueList* members);
  static TDAT OfSymbol(int id, const RValueList* members = nullptr);
  static TDAT OfPosition(storage::TPosition position) { return OfSymbol(symbols::FirstPosition + ToInt(position) - 1); }
  static TDAT OfBoolean(bool value) { return OfSymbol(value ? symbols::True : symbols::False); }
  static TDAT OfRosterPlayer(storage::TSide side, storage::TRosterIndex player);  // null for an empty index

  TValueKind GetKind() const { return FKind; }
  bool IsNull() const { return FKind == TValueKind::Null; }
  bool IsTrue() const { return FKind == TValueKind::Symbol && FId == symbols::True; }
  bool IsNumber() const { return FKind == TValueKind::Integer || FKind == TValueKind::Real; }
  bool IsBuiltInConstant() const { return GetSymbolId() >= symbols::False && GetSymbolId() <= symbols::Last; }
  bool IsCollection() const { return FKind == TValueKind::Set || FKind == TValueKind::Symbol; }

  // Each is for values of the kind that its name says.
  int GetInteger() const;  // of a number: the nearest that an int holds, halves to even
  double GetReal() const { return FKind == TValueKind::Real ? FReal : FInteger; }
  int GetSymbolId() const { return FKind == TValueKind::Symbol ? FId : 0; }
  storage::TPlayerId GetPlayerId() const { return static_cast<storage::TPlayerId>(FId); }
  storage::TSide GetSide() const { return FSide; }
  storage::TRosterIndex GetRosterIndex() const { return FIndex; }
  int GetBattingSlot() const;              // of a number: 1 to 9, and 10 is 1 again
  storage::TPosition GetPosition() const;  // None for what is no position
  const std::vector<TDAT>& GetMembers() const;

  // Of a collection: see RValueList. 0 for all other values.
  int GetDepth() const;
  std::int64_t GetSize() const;

  // Equal in value: an integer equals a real, a collection one with the same members.
  friend bool operator==(const TDAT& a, const TDAT& b);

private:
  TValueKind FKind = TValueKind::Null;
  storage::TSide FSide = storage::TSide::None;
  storage::TRosterIndex FIndex = storage::TRosterIndex::None;
  std::uint16_t FId = 0;
  union {
    int FInteger = 0;
    double FReal;
    const RValueList* FMembers;
  };
};

// The members of a set or a symbol. A set holds one kind.
struct RValueList {
  std::vector<TDAT> Values;
  int Depth = 1;          // of sets within sets
  std::int64_t Size = 0;  // the members, and theirs in turn: what a comparison may have to look at

  void Measure();               // once all members are there
  bool Add(const TDAT& value);  // unless it is there; false for another kind than the first member's
};

// Whether a set has this member. A value of another kind is none of them: an integer isn't found among reals.
bool Contains(const std::vector<TDAT>& members, const TDAT& value);

}  // namespace engine
