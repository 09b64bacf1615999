#include <algorithm>
#include <array>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/Executor.h"

// Tests of what players and teams have done.

namespace engine {

namespace {

using statistics::TStatId;
using statistics::TStatSource;

constexpr int UnknownClass = 6;
constexpr int MiddleClass = 3;

// How good a figure is: 0 the best, 5 the worst, 6 when too little is known.
struct RClasses {
  std::size_t Statistic;  // its place in PlayerStats
  bool IsLowBetter;
  std::array<int, 5> Bounds;  // a low figure up to them, or a high one above them, belongs to the classes 0 to 4
  TStatId Base;               // what the figure rests on
  int LeastBase;
};
constexpr RClasses Classes[] = {
    {6, true, {60, 80, 110, 140, 180}, TStatId::aidbPA, 1},
    {7, false, {369, 319, 274, 244, 229}, TStatId::aidbPA, 21},
    {9, false, {3, 2, 1, 0, -1}, TStatId::None, 0},
    {10, false, {449, 389, 339, 299, 279}, TStatId::aidbPA, 1},
    {15, true, {150, 240, 350, 450, 550}, TStatId::aidpOP, 60},
    {28, false, {649, 519, 419, 349, 309}, TStatId::aidbPA, 1},
    {31, true, {700, 800, 850, 1000, 1100}, TStatId::aidbPA, 1},
    {44, true, {75, 150, 300, 400, 500}, TStatId::aidpOP, 1},
    {45, false, {829, 679, 479, 299, 199}, TStatId::aidpOP, 1},
};

int FindClass(const RClasses& classes, int value) {
  const auto found = std::ranges::find_if(
      classes.Bounds, [&](int bound) { return classes.IsLowBetter ? value <= bound : value > bound; });
  return static_cast<int>(found - classes.Bounds.begin());
}

// Of the figures on a player's card: how fast he is (0), and how seldom he hits into double plays (3).
int ClassifyStat(int kind, int value, int appearances) {
  constexpr RClasses speed = {0, false, {17, 14, 9, 6, 3}, TStatId::None, 0};
  constexpr RClasses doublePlays = {0, true, {300, 350, 425, 525, 600}, TStatId::None, 0};
  if (kind == 0) return value <= 0 ? UnknownClass : FindClass(speed, value);
  if (kind == 3) return appearances <= 0 || value < 0 ? UnknownClass : FindClass(doublePlays, value);
  return MiddleClass;
}

// None is a statistic without a value.
TStatId GetPlayerStatistic(std::size_t index) {
  return index < std::size(PlayerStats) ? static_cast<TStatId>(PlayerStats[index].Statistic) : TStatId::None;
}

// The figures of a player's card have an index of their own.
TStatId GetCardStatistic(std::size_t index) {
  using enum TStatId;
  constexpr std::array<TStatId, 6> statistics = {aidaSpeed,       aidaArm,    aidaCatcherThrow,
                                                 aidaGIDPAbility, aidaInjury, aidaPlatoon};
  return index < statistics.size() ? statistics[index] : TStatId::None;
}

}  // namespace

// 6 when there is no such figure or it rests on too little.
int TBaseballEngineExecutor::ClassifyPlayerStat(const RSidePlayer& who, TStatSource source, std::size_t index) const {
  if (who.Player == NoPlayer) return UnknownClass;
  const auto find = [&](TStatId statistic) {
    return FStatistics.FindPlayerStat(who.Side, who.Player, source, statistic);
  };
  const std::optional<int> value = find(GetPlayerStatistic(index));
  if (!value) return UnknownClass;
  const auto classes = std::ranges::find(Classes, index, &RClasses::Statistic);
  if (classes == std::end(Classes)) return MiddleClass;
  const bool isKnown =
      *value >= 0 && (classes->LeastBase == 0 || find(classes->Base).value_or(0) >= classes->LeastBase);
  return isKnown ? FindClass(*classes, *value) : UnknownClass;
}

// The figure of a card, against how often its man came to bat.
int TBaseballEngineExecutor::ClassifyCardStat(const RSidePlayer& who, std::size_t kind) const {
  if (who.Player == NoPlayer) return UnknownClass;
  const auto find = [&](TStatSource source, TStatId statistic) {
    return FStatistics.FindPlayerStat(who.Side, who.Player, source, statistic);
  };
  const std::optional<int> value = find(TStatSource::sdsYolt, GetCardStatistic(kind));
  const std::optional<int> appearances = find(TStatSource::sdsDD, TStatId::aidbPA);
  return value && appearances ? ClassifyStat(static_cast<int>(kind), *value, *appearances) : UnknownClass;
}

bool TBaseballEngineExecutor::RunStatisticInstruction(TOpcode opcode) {
  const auto readSource = [&] { return GetStatSource(static_cast<TStatisticCategory>(FCode.Byte())); };
  const auto readId = [&] { return static_cast<TStatId>(FCode.Word()); };
  const auto readPlace = [&](bool ofPlayer) {
    const RSidePlayer who = ofPlayer ? ReadPlayer() : RSidePlayer{ReadSide(), NoPlayer};
    FCode.Byte();
    const TStatId statistic = readId();
    return ofPlayer ? FStatistics.FindPlayerPlace(who.Side, who.Player, statistic)
                    : FStatistics.FindTeamPlace(who.Side, statistic);
  };
  const auto readIndexed = [&] { return GetPlayerStatistic(FCode.Byte()); };
  switch (opcode) {
    // Classes of figures.
    case TOpcode::CardClass: {
      const RSidePlayer who = ReadPlayerIfAny();
      const std::size_t kind = FCode.Byte();
      FCode.Choose(ClassifyCardStat(who, kind), UnknownClass);
      break;
    }
    case TOpcode::StatClass: {
      const RSidePlayer who = ReadPlayerIfAny();
      const TStatSource source = readSource();
      FCode.Choose(ClassifyPlayerStat(who, source, FCode.Byte()), UnknownClass);
      break;
    }
    case TOpcode::CompareClass: {
      const auto readClass = [&] {
        const RSidePlayer who = ReadPlayerIfAny();
        const TStatSource source = readSource();
        return ClassifyPlayerStat(who, source, FCode.Byte());
      };
      const int first = readClass();
      const auto comparison = static_cast<TComparison>(FCode.Byte());
      Test(CompareValue(readClass(), comparison, first));  // the best class is the lowest number
      break;
    }

    // Figures.
    case TOpcode::CardStat: {
      const RSidePlayer who = ReadPlayer();
      Test(CompareLong(
          FStatistics.GetPlayerStat(who.Side, who.Player, TStatSource::sdsYolt, GetCardStatistic(FCode.Byte()))));
      break;
    }
    case TOpcode::PlayerStat:
    case TOpcode::Stat: {
      const RSidePlayer who = ReadPlayer();
      const TStatSource source = readSource();
      const TStatId statistic = opcode == TOpcode::Stat ? readId() : readIndexed();
      Test(CompareLong(FStatistics.GetPlayerStat(who.Side, who.Player, source, statistic)));
      break;
    }
    case TOpcode::TeamPlayerStat:
    case TOpcode::TeamStat: {
      const TSide side = ReadSide();
      const auto category = static_cast<TStatisticCategory>(FCode.Byte());
      const TStatId statistic = opcode == TOpcode::TeamStat ? readId() : readIndexed();
      Test(CompareLong(FStatistics.GetTeamStat(side, category, statistic)));
      break;
    }

    // Places among the leaders of the league. The category before the statistic has but one value.
    case TOpcode::StatsOn:
      Test(FStatistics.HasLeaders());
      break;
    case TOpcode::Leader: {
      const RSidePlayer who = ReadPlayerIfAny();
      Test(who.Player != NoPlayer && FStatistics.IsLeader(who.Side, who.Player));
      break;
    }
    case TOpcode::Rank:
    case TOpcode::TeamRank: {
      const std::optional<RLeaderPlace> place = readPlace(opcode == TOpcode::Rank);
      const bool fits = CompareLong(place ? place->Rank : 0);
      Test(place && fits);
      break;
    }
    case TOpcode::Tied:
    case TOpcode::TeamTied: {
      const std::optional<RLeaderPlace> place = readPlace(opcode == TOpcode::Tied);
      Test(place && place->IsTied);
      break;
    }
    case TOpcode::TeamLast: {
      const TSide side = ReadSide();
      FCode.Byte();
      Test(FStatistics.IsTeamLast(side, readId()));
      break;
    }
    case TOpcode::Standing:
    case TOpcode::StandingRank: {
      const TSide side = ReadSide();
      FCode.Byte();
      const TStatId counted = readId();
      const std::optional<int> count = opcode == TOpcode::Standing
                                           ? FStatistics.FindTeamBoardCount(side, counted, readId())
                                           : FStatistics.FindPlayerBoardCount(side, counted, readId());
      const bool fits = CompareLong(count.value_or(0));
      Test(count && fits);
      break;
    }
    case TOpcode::Streak: {
      const RSidePlayer who = ReadPlayerIfAny();
      const TStatSource source = readSource();
      const TStatId statistic = readId();
      Test(FStatistics.HasLeaders() && who.Player != NoPlayer && IsBestStreak(who, source, statistic));
      break;
    }
    case TOpcode::WildCards:
      Test(FStatistics.HasWildCards());
      break;
    default:
      return false;
  }
  return true;
}

// The longest of the season, or the longest of the league.
bool TBaseballEngineExecutor::IsBestStreak(const RSidePlayer& who, TStatSource source, TStatId statistic) const {
  const auto find = [&](TStatId id) { return FStatistics.FindPlayerStat(who.Side, who.Player, source, id); };
  if (statistic == TStatId::aidf0ECur) {
    const std::optional<int> current = find(TStatId::aidf0ECur), longest = find(TStatId::aidf0ELong);
    return current && longest && *current >= *longest;
  }
  const std::optional<RLeaderPlace> place = FStatistics.FindPlayerPlace(who.Side, who.Player, statistic);
  return place && place->Rank == 1;
}

}  // namespace engine
