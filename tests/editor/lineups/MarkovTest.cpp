#include <cmath>
#include <gtest/gtest.h>
#include <numeric>

#include "editor/lineups/Markov.h"
#include "tests/editor/lineups/Batters.h"

namespace lineups {
namespace {

double GetValue(const RLine& usual, int slot = 0, const std::optional<RLine>& other = {}) {
  TMadePlayers players;
  TBatters batters;
  for (int i = 0; i < 9; ++i) batters[i] = &players.Make(i + 1 == slot ? other : usual);
  return tMarkovCollection(batters).Calculate();
}

RLine Hitter(int steals = 0, int caught = 0, int strikeouts = 405) {
  return {550, 145, 27, 3, 15, 55, strikeouts, steals, caught, 4};
}

// The figures come from a model that was written apart.
TEST(Markov, ValuesAnOrder) {
  const RLine weak{500, 75, 8, 0, 1, 10, 425};
  const struct {
    const char* Order;
    double Value, Runs;
  } cases[] = {
      {"only home runs", GetValue({.AB = 100, .H = 100, .HR = 100}), 108.432},
      {"only strikeouts", GetValue({.AB = 100, .SO = 100}), 0},
      {"nine alike", GetValue(Hitter()), 4.476},
      {"nine steals don't count", GetValue(Hitter(), 1, Hitter(9, 5)), 4.476},
      {"a thief leads off", GetValue(Hitter(), 1, Hitter(60, 10)), 4.500},
      {"all are caught", GetValue(Hitter(10, 40)), 3.677},
      {"a weak man ninth", GetValue(Hitter(), 9, weak), 3.864},
      {"a weak man first", GetValue(Hitter(), 1, weak), 3.765},
      {"the ninth has no season", GetValue(Hitter(), 9), 3.363},
  };
  for (const auto& c : cases) EXPECT_NEAR(c.Value, c.Runs, 0.002) << c.Order;
}

TEST(Markov, LetsOutsInTheFieldMoveRunners) {
  EXPECT_NEAR(GetValue(Hitter(0, 0, 90)), 4.775, 0.125);
  const TStateMatrix outs = GetFieldOuts();
  for (int state = 1; state <= LastLiveState; ++state) {
    EXPECT_NEAR(std::accumulate(outs[state].begin(), outs[state].end(), 0.0), 1, 1e-7) << state;
  }
}

TEST(Markov, SurvivesASeasonThatCantHaveHappened) {
  EXPECT_TRUE(std::isfinite(GetValue({1, 65535, 255, 255, 255, 0, 65535, 65535, 255})));
}

}  // namespace
}  // namespace lineups
