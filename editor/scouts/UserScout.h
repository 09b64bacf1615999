#pragma once

#include <array>
#include <cstdint>

#include "storage/files/Symbols.h"

namespace editor {

// The points that a scout gives for each quality of a player. As it is made it holds those of "DEFAULT".
struct RScoutWeights {
  std::int16_t Average = 55, OnBase = 50, Slugging = 55, Stealing = 10, Defense = 30;

  // A fielder who pitched so many innings earns so many percent of his value as a pitcher.
  std::int16_t BonusInnings = 25, BonusPercent = 10;

  std::int16_t EarnedRuns = 55, Innings = 55, Walks = 30, Strikeouts = 20, HomeRuns = 10, WinsAndSaves = 10;
  std::int16_t Move = 3, Grade = 21;

  bool operator==(const RScoutWeights&) const = default;
  void BringIntoRange();
};

enum class TWeightGroup { Player, Bonus, Pitcher };

struct RWeight {
  std::int16_t RScoutWeights::*Field;
  TWeightGroup Group;
  const char* Label;
  int Lowest, Highest;
};

// In their stored order.
inline constexpr std::array<RWeight, 15> ScoutWeights{{
    {&RScoutWeights::Average, TWeightGroup::Player, "Average", 0, 100},
    {&RScoutWeights::OnBase, TWeightGroup::Player, "OBP", 0, 100},
    {&RScoutWeights::Slugging, TWeightGroup::Player, "Slugging", 0, 100},
    {&RScoutWeights::Stealing, TWeightGroup::Player, "Stealing", 0, 100},
    {&RScoutWeights::Defense, TWeightGroup::Player, "Defense", 0, 100},
    {&RScoutWeights::BonusInnings, TWeightGroup::Bonus, "Minimum IP for Pitcher Bonus", 1, 100},
    {&RScoutWeights::BonusPercent, TWeightGroup::Bonus, "% of Pitcher Rating Points (= Bonus)", 0, 999},
    {&RScoutWeights::EarnedRuns, TWeightGroup::Pitcher, "ERA", 0, 100},
    {&RScoutWeights::Innings, TWeightGroup::Pitcher, "IP", 0, 100},
    {&RScoutWeights::Walks, TWeightGroup::Pitcher, "BB/9", 0, 100},
    {&RScoutWeights::Strikeouts, TWeightGroup::Pitcher, "SO/9", 0, 100},
    {&RScoutWeights::HomeRuns, TWeightGroup::Pitcher, "HR", 0, 25},
    {&RScoutWeights::WinsAndSaves, TWeightGroup::Pitcher, "Win/Save", 0, 50},
    {&RScoutWeights::Move, TWeightGroup::Pitcher, "Move", 0, 25},
    {&RScoutWeights::Grade, TWeightGroup::Pitcher, "Grade", 0, 100},
}};

// A scout: a named set of weights by which players are valued for a draft.
struct tUserScout : storage::TSymbol {
  RScoutWeights Settings;

  static constexpr storage::TObjectId Id = storage::TObjectId::UserScout;
  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& scout) {
    TSymbol::Fields(stream, scout);
    for (const RWeight& weight : ScoutWeights) stream.I16(scout.Settings.*weight.Field);
    if constexpr (TStream::IsReading) scout.Settings.BringIntoRange();
  }
};

}  // namespace editor
