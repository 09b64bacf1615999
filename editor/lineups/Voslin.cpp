#include "editor/lineups/Voslin.h"

#include <algorithm>
#include <cmath>

#include "editor/lineups/VoslinTables.h"

namespace lineups {

namespace {

using TBatterStatistics = std::array<double, VoslinStatistics>;
using TNineStatistics = std::array<TBatterStatistics, BatterCount>;

double Share(double part, double whole) {
  return whole > 0 ? part / whole : 0;
}

// In the order of the coefficients.
TBatterStatistics ComputeBatterStatistics(const TPlayer& player, RPlatoonFactors factors, storage::THand pitcherHand) {
  if (!player.GetSeasonStats()) return {};
  const storage::RBattingRecord& season = player.GetSeasonStats()->Batting;
  const storage::RPlayerRecord& card = player.GetRecord();
  const int platoon = card.Bats == pitcherHand && season.Hits > 0 ? card.PlatoonRating : 0;
  const double keptHits = 1 - platoon * factors.Hits / 100.0, keptPower = 1 - platoon * factors.ExtraBaseHits / 100.0;

  const double hits = season.Hits * keptHits, doubles = season.Doubles * keptPower;
  const double triples = season.Triples * keptPower, homers = season.HomeRuns * keptPower;
  const double singles = std::max(0.0, hits - doubles - triples - homers);
  const double bases = hits + doubles + 2 * triples + 3 * homers;
  const double atBats = season.AtBats, walks = season.Walks + season.HitByPitch, appearances = atBats + walks;
  const double steals = season.StolenBases, caught = season.CaughtStealing;
  const double runsCreated = Share((hits + walks - caught) * (bases + 0.55 * steals), appearances);
  return {Share(hits, atBats),
          Share(bases, atBats),
          Share(bases - hits, atBats),
          Share(bases + walks, appearances),
          Share(hits + walks, appearances),
          Share(27 * runsCreated, atBats - hits),
          Share(singles, appearances),
          Share(doubles, appearances),
          Share(triples, appearances),
          Share(walks, appearances),
          Share(singles, hits),
          Share(doubles, hits),
          Share(triples, hits),
          Share(homers, hits),
          Share(atBats - season.Strikeouts, appearances),
          Share(season.Strikeouts, appearances),
          Share(bases - hits + walks + steals - caught, atBats),
          steals >= FewestSteals ? Share(steals + caught, singles + walks) : 0};
}

// Each becomes its distance from the mean of the nine, in standard deviations.
void StandardiseStatistics(TNineStatistics& batters) {
  constexpr double RoundingNoise = 1e-12;  // nine equal values have no more deviation than this
  for (std::size_t k = 0; k < VoslinStatistics; ++k) {
    double mean = 0, variance = 0;
    for (const TBatterStatistics& batter : batters) mean += batter[k] / BatterCount;
    for (const TBatterStatistics& batter : batters) variance += (batter[k] - mean) * (batter[k] - mean) / BatterCount;
    const double deviation = std::sqrt(variance);
    for (TBatterStatistics& batter : batters)
      batter[k] = deviation > RoundingNoise ? (batter[k] - mean) / deviation : 0;
  }
}

std::array<double, BatterCount> ScoreBatterSlots(const TBatterStatistics& batter,
                                                 const TVoslinCoefficients& coefficients) {
  std::array<double, BatterCount> scores{};
  for (std::size_t slot = 0; slot < scores.size(); ++slot) {
    for (std::size_t k = 0; k < VoslinStatistics; ++k) scores[slot] += batter[k] * coefficients[k][slot];
  }
  return scores;
}

// Places one batter after the other, and leaves out what can't reach the fifth best order any more.
class TOrderSearch {
public:
  TOrderSearch(const std::array<tOptimumspot, BatterCount>& items, const std::function<bool(int)>& goesOn)
      : FItems(items), FGoesOn(goesOn) {}

  std::optional<RBestOrders> Run() {
    int free = 0;
    for (int batter = 1; batter <= BatterCount; ++batter) {
      if (GetItem(batter).IsFrozen) {
        Put(batter, FOrder[static_cast<std::size_t>(batter - 1)]);
      } else {
        FBest.Potential *= ++free;
      }
    }
    // The last batter takes the slot that is left. When the ninth is frozen, that is the first one.
    GetItem(1).IsFrozen || GetItem(BatterCount).IsFrozen ? SearchBattingOrders(2) : TryEachSlot(1);
    return FIsStopped ? std::nullopt : std::optional(FBest);
  }

private:
  static constexpr std::size_t Ranks = 5;

  const tOptimumspot& GetItem(int batter) const { return FItems[static_cast<std::size_t>(batter - 1)]; }
  bool IsPlaced(int batter) const { return FPlaced >> batter & 1; }
  double GetFifthBest() const { return FBest.Orders.size() < Ranks ? -HUGE_VAL : FBest.Orders.back().Rating; }

  void Put(int batter, int& slot) {
    slot = batter;
    FPlaced |= 1u << batter;
  }

  void TryEachSlot(int batter, bool isLast = false) {
    for (int& slot : FOrder) {
      if (slot != 0 || FIsStopped) continue;
      Put(batter, slot);
      isLast ? EvaluateFullOrder() : SearchBattingOrders(batter + 1);
      slot = 0;
      FPlaced &= ~(1u << batter);
    }
  }

  void SearchBattingOrders(int batter) {
    if (batter == BatterCount) {
      const int last = GetItem(BatterCount).IsFrozen ? 1 : BatterCount;
      IsPlaced(last) ? EvaluateFullOrder() : TryEachSlot(last, true);
    } else if (BoundPartialOrder() < GetFifthBest()) {
      CountOrder();
    } else {
      GetItem(batter).IsFrozen ? SearchBattingOrders(batter + 1) : TryEachSlot(batter);
    }
  }

  // Each empty slot counts with the best of those who are left. Of a whole order it is the rating.
  double BoundPartialOrder() const {
    double bound = 0;
    for (std::size_t slot = 0; slot < FOrder.size(); ++slot) {
      double score = FOrder[slot] != 0 ? GetItem(FOrder[slot]).Scores[slot] : -HUGE_VAL;
      for (int batter = 1; FOrder[slot] == 0 && batter <= BatterCount; ++batter) {
        if (!IsPlaced(batter)) score = std::max(score, GetItem(batter).Scores[slot]);
      }
      bound += score;
    }
    return bound;
  }

  // Of two with the same rating, the one that was found first is the better.
  void EvaluateFullOrder() {
    CountOrder();
    const double rating = BoundPartialOrder();
    if (rating <= GetFifthBest()) return;
    const auto place = std::ranges::find_if(FBest.Orders, [&](const auto& other) { return other.Rating < rating; });
    FBest.Orders.insert(place, {FOrder, rating});
    if (FBest.Orders.size() > Ranks) FBest.Orders.pop_back();
  }

  void CountOrder() {
    ++FBest.Evaluated;
    if (FGoesOn && !FGoesOn(FBest.Evaluated)) FIsStopped = true;
  }

  const std::array<tOptimumspot, BatterCount>& FItems;
  const std::function<bool(int)>& FGoesOn;
  std::array<int, BatterCount> FOrder{};  // 0: empty
  unsigned FPlaced = 0;                   // a bit for each batter
  RBestOrders FBest;
  bool FIsStopped = false;
};

}  // namespace

// Of equal scores the earlier slot gets the mark.
TSlotMark tOptimumspot::GetMark(int slot) const {
  constexpr int Marks = 3;
  constexpr double NeverWorst = 40;
  const auto own = Scores.begin() + (slot - 1);
  const auto equalBefore = std::count(Scores.begin(), own, *own);
  const auto better = std::ranges::count_if(Scores, [&](double score) { return score > *own; });
  const auto worse = std::ranges::count_if(Scores, [&](double score) { return score < *own; });
  if (*own > 0 && better + equalBefore < Marks) return TSlotMark::Best;
  return *own < NeverWorst && worse + equalBefore < Marks ? TSlotMark::Worst : TSlotMark::None;
}

tVoslinCollection::tVoslinCollection(const TLineupSpots& spots) : FSpots(spots) {}

void tVoslinCollection::PrepareScores(RPlatoonFactors factors, storage::THand pitcherHand) {
  const bool pitcherBats = FSpots.GetSpot(LastBattingSlot).GetValidPosition() == TPosition::Pitcher;
  if (pitcherBats) FItems.back().IsFrozen = true;
  const TVoslinCoefficients& coefficients = pitcherBats ? WithPitcherBatting : WithDesignatedHitter;

  const TBatters batters = FSpots.GetBatters().value();
  TNineStatistics statistics;
  for (std::size_t i = 0; i < BatterCount; ++i)
    statistics[i] = ComputeBatterStatistics(*batters[i], factors, pitcherHand);
  StandardiseStatistics(statistics);
  for (std::size_t i = 0; i < BatterCount; ++i) FItems[i].Scores = ScoreBatterSlots(statistics[i], coefficients);
}

double tVoslinCollection::GetRating() const {
  double rating = 0;
  for (std::size_t slot = 0; slot < FItems.size(); ++slot) rating += FItems[slot].Scores[slot];
  return rating;
}

void tVoslinCollection::SwitchFrozen(int slot) {
  FItems.at(static_cast<std::size_t>(slot - 1)).IsFrozen ^= true;
}

void tVoslinCollection::Swap(int slot, int other) {
  std::swap(FItems.at(static_cast<std::size_t>(slot - 1)), FItems.at(static_cast<std::size_t>(other - 1)));
  FSpots.Swap(slot, other);
}

std::optional<RBestOrders> tVoslinCollection::FindBestOrders(const std::function<bool(int)>& goesOn) const {
  return TOrderSearch(FItems, goesOn).Run();
}

TLineupSpots tVoslinCollection::Arrange(const RBestOrders::ROrder& order) const {
  TLineupSpots arranged = FSpots;
  int slot = 0;
  for (const int batter : order.Batters) arranged.Swap(++slot, arranged.FindSlot(*FSpots.GetSpot(batter).Player));
  return arranged;
}

}  // namespace lineups
