#pragma once

#include <cstdint>

#include "storage/files/Ids.h"

namespace engine {

// Bases count from 1 to 3. Home plate is where the batter stands, and where a runner scores.
constexpr int HomePlate = 0, NoBase = -1;

// Somebody on a base, or the batter.
struct TBase {
  enum class TStatus : std::uint8_t { None, Earned, Unearned };  // of his run, should he score

  storage::TRosterIndex Runner = storage::TRosterIndex::None;
  storage::TRosterIndex InheritingPitcher = storage::TRosterIndex::None;
  storage::TRosterIndex ResponsiblePitcher = storage::TRosterIndex::None;
  TStatus Status = TStatus::None;

  bool IsOccupied() const { return Runner != storage::TRosterIndex::None; }
};

// Which bases are occupied.
enum class TBaseSituation : std::uint8_t {
  Empty,
  Third,
  SecondAndThird,
  Loaded,
  Second,
  FirstAndSecond,
  First,
  FirstAndThird
};
constexpr int BaseSituationCount = 8;
constexpr int ToInt(TBaseSituation situation) {
  return static_cast<int>(situation);
}

constexpr TBaseSituation GetBaseSituation(bool first, bool second, bool third) {
  using enum TBaseSituation;
  if (first && second) return third ? Loaded : FirstAndSecond;
  if (first) return third ? FirstAndThird : First;
  if (second) return third ? SecondAndThird : Second;
  return third ? Third : Empty;
}

// Outcome tables, instructions and managers' rules count the situations in this order.
inline constexpr TBaseSituation TableSituations[BaseSituationCount] = {
    TBaseSituation::Empty,          TBaseSituation::First,          TBaseSituation::Second,
    TBaseSituation::Third,          TBaseSituation::FirstAndSecond, TBaseSituation::FirstAndThird,
    TBaseSituation::SecondAndThird, TBaseSituation::Loaded};

constexpr int GetTableSituation(TBaseSituation situation) {
  int index = 0;
  while (TableSituations[index] != situation) ++index;
  return index;
}

}  // namespace engine
