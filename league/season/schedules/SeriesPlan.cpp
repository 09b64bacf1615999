#include "league/season/schedules/SeriesPlan.h"

#include <algorithm>
#include <array>

namespace season {

namespace {

constexpr TSeries GetSeries(TScheduleType type) {
  constexpr TSeries series[] = {TSeries::Professional, TSeries::Three, TSeries::Four, TSeries::Five};
  return series[static_cast<int>(type) - 1];
}

// A few games: one or two short cycles.
RSeriesPlan PlanFewGames(const RPhaseGames& games) {
  const bool isThree = games.EachPair + games.MostExtra == 3;
  const TSeries series = isThree ? TSeries::Two : TSeries::Single;
  return {games.HasTwoGroups && games.EachPair == 1 ? 1 : 2, series, series, isThree};
}

// Beyond a hundred games or so each pair meets a little less often, but longer.
RSeriesPlan PlanManyProfessionalSeries(int cycles, int rest) {
  int fewer = cycles / 12;
  fewer += fewer % 2;
  std::array<TSeries, 3> last = {TSeries::OnlyFour, TSeries::OnlyFour, TSeries::OnlyFour};
  const int place = cycles % 24;
  if (place == 0 || place >= 18) {
    last = {TSeries::OnlyFour, TSeries::OnlyFive, TSeries::OnlyFive};
  } else if (place <= 6) {
    last = {TSeries::OnlyThree, TSeries::OnlyFour, TSeries::OnlyFive};
  } else if (place <= 10) {
    last = {TSeries::OnlyFive, TSeries::OnlyFour, TSeries::OnlyFive};
    if (rest == 0) fewer += 2;
  } else {
    last = {TSeries::OnlyFive, TSeries::OnlyFive, TSeries::OnlyFour};
    if (rest == 2) fewer -= 2;
  }
  TSeries series = last[static_cast<std::size_t>(rest)];
  if (cycles >= 200) {
    fewer -= 2;
    if (series != TSeries::OnlyThree) series = series == TSeries::OnlyFour ? TSeries::OnlyThree : TSeries::OnlyFour;
  }
  return {cycles - fewer, TSeries::Professional, series, false};
}

constexpr TSeries LastOf12To29Games[] = {
    TSeries::OnlyThree, TSeries::Three,     TSeries::OnlyFour, TSeries::Four,     TSeries::Five, TSeries::Five,
    TSeries::OnlyThree, TSeries::OnlyThree, TSeries::Three,    TSeries::OnlyFour, TSeries::Four, TSeries::OnlyFive,
    TSeries::Two,       TSeries::Two,       TSeries::Three,    TSeries::OnlyFour, TSeries::Four, TSeries::Four};

RSeriesPlan PlanProfessionalSeries(const RPhaseGames& games) {
  const int each = games.EachPair;
  const int cycles = each / 2 / 3 * 2;
  RSeriesPlan plan{cycles, TSeries::Professional, TSeries::Professional, false};
  const auto end = [&plan](TSeries series) {
    plan.LastSeries = series;
    return plan;
  };
  const auto endSooner = [&plan] {
    plan.Cycles -= 2;
    plan.LastSeries = TSeries::Five;
    return plan;
  };
  switch (cycles) {
    case 0:
      plan.Cycles = 2;
      return end(each == 5 || (each == 4 && games.MostExtra > 1) ? TSeries::OnlyThree : TSeries::Two);
    case 2:
      if (each <= 7) return games.MostExtra > 0 ? end(TSeries::OnlyFour) : plan;
      if (each <= 9) return end(each == 8 ? TSeries::Four : TSeries::OnlyFive);
      plan.Cycles = 4;
      plan.Series = TSeries::Three;
      return end(games.MostExtra > 1 ? TSeries::OnlyThree : TSeries::Two);
    case 4:
    case 6:
    case 8: return end(LastOf12To29Games[each - 12]);
    case 10:
      if (each < 32) return endSooner();
      return end(each == 32 ? TSeries::OnlyThree : each == 33 ? TSeries::Three : TSeries::Four);
    case 12:
    case 14:
      if (each == 39) return end(TSeries::OnlyThree);
      if (each == 40 || each == 41) return end(TSeries::OnlyFour);
      return each >= 46 ? end(TSeries::Four) : endSooner();
    default: return PlanManyProfessionalSeries(cycles, each / 2 % 3);
  }
}

// As many cycles as fill the games with series of one length, then two more or longer ones for what is left.
RSeriesPlan PlanEqualSeries(TSeries series, const RPhaseGames& games) {
  const int half = games.EachPair / 2;
  const int length = series == TSeries::Three ? 3 : series == TSeries::Four ? 4 : 5;
  const int rest = half % length;
  RSeriesPlan plan{2 * std::max(1, half / length), series, TSeries::Two, false};
  if (half < length) {
    if (half >= 3) plan.LastSeries = half == 3 ? TSeries::Three : TSeries::Four;
    return plan;
  }
  if (rest >= 2) plan.Cycles += 2;
  const bool hasMore = games.EachPair % 2 != 0 || games.MostExtra > 0;
  if (rest == 0) {
    plan.LastSeries = series;
  } else if (rest == 1) {
    plan.LastSeries = series == TSeries::Three ? TSeries::Four : TSeries::Five;
  } else if (rest == 2) {
    plan.LastSeries = hasMore ? TSeries::OnlyThree : TSeries::Two;
  } else if (rest == 3) {
    plan.LastSeries = hasMore ? TSeries::OnlyFour : TSeries::Three;
  } else {
    plan.LastSeries = hasMore ? TSeries::OnlyFive : TSeries::Four;
  }
  return plan;
}

}  // namespace

RSeriesPlan PlanSeries(TScheduleType type, const RPhaseGames& games) {
  const TSeries series = GetSeries(type);
  if (games.IsOpening && games.EachPair >= 5 && games.EachPair <= 10) {
    constexpr int fewest[] = {7, 6, 8, 10};
    const bool isTight = games.MostExtra == 1 && games.EachPair < fewest[static_cast<int>(type) - 1];
    return {2, series, series, isTight};
  }
  if ((games.EachPair + games.MostExtra) / 2 < 2) return PlanFewGames(games);
  return type == TScheduleType::Professional ? PlanProfessionalSeries(games) : PlanEqualSeries(series, games);
}

}  // namespace season
