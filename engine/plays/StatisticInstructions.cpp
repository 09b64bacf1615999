#include <algorithm>
#include <array>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/plays/Executor.h"

// Tests of what players and teams have done.

namespace engine {

namespace {

using statistics::TStatId;
using statistics::TStatSource;
using enum statistics::TStatId;

constexpr int UnknownClass = 6;
constexpr int MiddleClass = 3;

// How good a figure is: 0 the best, 5 the worst, 6 when too little is known.
struct RClasses {
  TStatId Statistic;
  bool IsLowBetter;
  std::array<int, 5> Bounds;  // a low figure up to them, or a high one above them, belongs to the classes 0 to 4
  TStatId Base;               // what the figure rests on
  int LeastBase;
};
constexpr RClasses Classes[] = {
    {aidbSOPA, true, {60, 80, 110, 140, 180}, aidbPA, 1},     {aidbAVG, false, {369, 319, 274, 244, 229}, aidbPA, 21},
    {aidaHitandRun, false, {3, 2, 1, 0, -1}, None, 0},        {aidbOBP, false, {449, 389, 339, 299, 279}, aidbPA, 1},
    {aidpER9, true, {150, 240, 350, 450, 550}, aidpOP, 60},   {aidbSLG, false, {649, 519, 419, 349, 309}, aidbPA, 1},
    {aidbBunt, true, {700, 800, 850, 1000, 1100}, aidbPA, 1}, {aidpBB9, true, {75, 150, 300, 400, 500}, aidpOP, 1},
    {aidpSO9, false, {829, 679, 479, 299, 199}, aidpOP, 1},
};

int FindClass(const RClasses& classes, int value) {
  const auto found = std::ranges::find_if(
      classes.Bounds, [&](int bound) { return classes.IsLowBetter ? value <= bound : value > bound; });
  return static_cast<int>(found - classes.Bounds.begin());
}

// Two figures on a player's card have classes: how fast he is, and how seldom he hits into double plays.
int ClassifyStat(TStatId statistic, int value, int appearances) {
  constexpr RClasses speed = {aidaSpeed, false, {17, 14, 9, 6, 3}, None, 0};
  constexpr RClasses doublePlays = {aidaGIDPAbility, true, {300, 350, 425, 525, 600}, None, 0};
  if (statistic == speed.Statistic) return value <= 0 ? UnknownClass : FindClass(speed, value);
  if (statistic == doublePlays.Statistic)
    return appearances <= 0 || value < 0 ? UnknownClass : FindClass(doublePlays, value);
  return MiddleClass;
}

// None is a statistic without a value.
TStatId GetPlayerStatistic(std::size_t index) {
  return index < std::size(PlayerStats) ? static_cast<TStatId>(PlayerStats[index].Statistic) : None;
}

// The figures of a player's card have an index of their own.
TStatId GetCardStatistic(std::size_t index) {
  constexpr std::array<TStatId, 6> statistics = {aidaSpeed,       aidaArm,    aidaCatcherThrow,
                                                 aidaGIDPAbility, aidaInjury, aidaPlatoon};
  return index < statistics.size() ? statistics[index] : None;
}

}  // namespace

// UnknownClass when there is no such figure or it rests on too little.
int TBaseballEngineExecutor::ClassifyPlayerStat(const RSidePlayer& who, TStatSource source, TStatId statistic) const {
  if (who.Player == NoPlayer) return UnknownClass;
  const auto find = [&](TStatId id) { return FStatistics.FindPlayerStat(who.Side, who.Player, source, id); };
  const std::optional<int> value = find(statistic);
  if (!value) return UnknownClass;
  const auto classes = std::ranges::find(Classes, statistic, &RClasses::Statistic);
  if (classes == std::end(Classes)) return MiddleClass;
  const bool isKnown =
      *value >= 0 && (classes->LeastBase == 0 || find(classes->Base).value_or(0) >= classes->LeastBase);
  return isKnown ? FindClass(*classes, *value) : UnknownClass;
}

// A figure of the card counts only when its player came to bat in that season.
int TBaseballEngineExecutor::ClassifyCardStat(const RSidePlayer& who, std::size_t kind) const {
  if (who.Player == NoPlayer) return UnknownClass;
  const auto find = [&](TStatSource source, TStatId statistic) {
    return FStatistics.FindPlayerStat(who.Side, who.Player, source, statistic);
  };
  const std::optional<int> value = find(TStatSource::sdsYolt, GetCardStatistic(kind));
  const std::optional<int> appearances = find(TStatSource::sdsDD, aidbPA);
  return value && appearances ? ClassifyStat(GetCardStatistic(kind), *value, *appearances) : UnknownClass;
}

bool TBaseballEngineExecutor::RunStatisticInstruction(TOpcode opcode) {
  const auto readSource = [&] { return GetStatSource(static_cast<TStatisticCategory>(FCode.Byte())); };
  const auto readId = [&] { return static_cast<TStatId>(FCode.Word()); };
  const auto readIndexed = [&] { return GetPlayerStatistic(FCode.Byte()); };
  const auto readPlace = [&](bool ofPlayer) {
    const RSidePlayer who = ofPlayer ? ReadPlayer() : RSidePlayer{ReadSide(), NoPlayer};
    const int category = FCode.Byte();
    const TStatId statistic = readId();
    return ofPlayer ? FStatistics.FindPlayerPlace(who.Side, who.Player, category, statistic)
                    : FStatistics.FindTeamPlace(who.Side, category, statistic);
  };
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
      FCode.Choose(ClassifyPlayerStat(who, source, readIndexed()), UnknownClass);
      break;
    }
    case TOpcode::CompareClass: {
      const auto readClass = [&] {
        const RSidePlayer who = ReadPlayerIfAny();
        const TStatSource source = readSource();
        return ClassifyPlayerStat(who, source, readIndexed());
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
      Test(CompareLong(FStatistics.GetPlayerStat(who.Side, who.Player, source, statistic)) &&
           !FStatistics.IsUnknown(who.Side, source));
      break;
    }
    case TOpcode::TeamPlayerStat:
    case TOpcode::TeamStat: {
      const TSide side = ReadSide();
      const auto category = static_cast<TStatisticCategory>(FCode.Byte());
      const TStatId statistic = opcode == TOpcode::TeamStat ? readId() : readIndexed();
      Test(CompareLong(FStatistics.GetTeamStat(side, category, statistic)) &&
           !FStatistics.IsUnknown(side, GetStatSource(category)));
      break;
    }

    // Places among the leaders of the league.
    case TOpcode::StatsOn: Test(FStatistics.HasLeaders()); break;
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
      const int category = FCode.Byte();
      Test(FStatistics.IsTeamLast(side, category, readId()));
      break;
    }
    case TOpcode::Standing:
    case TOpcode::StandingRank: {
      const TSide side = ReadSide();
      const int category = FCode.Byte();
      const TStatId counted = readId();
      const std::optional<int> count = opcode == TOpcode::Standing
                                           ? FStatistics.FindTeamBoardCount(side, category, counted, readId())
                                           : FStatistics.FindPlayerBoardCount(side, category, counted, readId());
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
    case TOpcode::WildCards: Test(FStatistics.HasWildCards()); break;
    default: return false;
  }
  return true;
}

// The longest of the season, or the longest of the league.
bool TBaseballEngineExecutor::IsBestStreak(const RSidePlayer& who, TStatSource source, TStatId statistic) const {
  const auto find = [&](TStatId id) { return FStatistics.FindPlayerStat(who.Side, who.Player, source, id); };
  if (statistic == aidf0ECur) {
    const std::optional<int> current = find(aidf0ECur), longest = find(aidf0ELong);
    return current && longest && *current >= *longest;
  }
  const std::optional<RLeaderPlace> place =
      FStatistics.FindPlayerPlace(who.Side, who.Player, TGameStatistics::SeasonBoards, statistic);
  return place && place->Rank == 1;
}

}  // namespace engine
