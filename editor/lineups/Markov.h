#pragma once

#include <array>

#include "editor/lineups/MarkovTables.h"
#include "storage/teams/Player.h"

namespace lineups {

constexpr int FewestSteals = 10;  // with fewer in his season a runner counts as one who never tries

constexpr int BatterCount = 9;
using TBatters = std::array<const storage::TPlayer*, BatterCount>;  // in their order; none is missing

// The runs that a batting order is expected to score in nine innings, by the seasons of its batters' cards. Each batter
// is the chance of every step from one state of an inning to another; an inning is these steps one after the other.
class tMarkovCollection {
public:
  explicit tMarkovCollection(const TBatters& batters);  // one without a season makes an out every time

  double Calculate();

private:
  struct RBatter {
    storage::RBattingRecord Season;
    TStateMatrix Steps{};
    std::array<double, LastLiveState + 1> Runs{};  // expected from each state until the next batter is up
  };
  struct RInning {
    double Runs = 0;
    std::array<double, BatterCount> NextLeadoff{};
  };

  void BuildTransitionMatrices();
  void AddNonBatterEvents();
  void AddStealAttempts(std::size_t batter, TStateMatrix& events) const;
  RInning PlayInning(std::size_t leadoff) const;
  double RunInningChain() const;

  std::array<RBatter, BatterCount> FBatters;
};

}  // namespace lineups
