#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "editor/lineups/LineupSpots.h"

namespace lineups {

// By how many percent each point of his platoon rating weakens a batter against a pitcher of his own hand.
struct RPlatoonFactors {
  static constexpr int Highest = 9;

  int Hits = 4, ExtraBaseHits = 2;
};

enum class TSlotMark { None, Best, Worst };  // a batter's three best and three worst slots

// What the optimizer knows of the batter in one slot.
struct tOptimumspot {
  bool IsFrozen = false;                     // he keeps his slot in every order
  std::array<double, BatterCount> Scores{};  // how well he would suit each slot

  TSlotMark GetMark(int slot) const;
};

struct RBestOrders {
  struct ROrder {
    std::array<int, BatterCount> Batters;  // by the slots that they have now
    double Rating;
  };
  std::vector<ROrder> Orders;  // at most five, the best first
  int Potential = 1;
  int Evaluated = 0;  // whole orders, and groups of them that couldn't be among the best
};

// Rates batting orders by how well each batter's season, measured against the other eight, suits his slot, and finds
// the best. A rating is no number of runs. The players outlive it.
class tVoslinCollection {
public:
  explicit tVoslinCollection(const TLineupSpots& spots);  // with nine batters

  // Before all that follows, and again when a player, the hand or the factors change. A pitcher who bats ninth is
  // frozen.
  void PrepareScores(RPlatoonFactors factors, storage::THand pitcherHand);

  const TLineupSpots& GetSpots() const { return FSpots; }
  const tOptimumspot& GetOptimumSpot(int slot) const { return FItems.at(static_cast<std::size_t>(slot - 1)); }
  double GetRating() const;  // of the order as it stands

  void SwitchFrozen(int slot);
  void Swap(int slot, int other);

  // `goesOn` is asked with the count after each evaluation. None: it said no.
  std::optional<RBestOrders> FindBestOrders(const std::function<bool(int)>& goesOn = {}) const;
  TLineupSpots Arrange(const RBestOrders::ROrder& order) const;

private:
  TLineupSpots FSpots;
  std::array<tOptimumspot, BatterCount> FItems;
};

}  // namespace lineups
