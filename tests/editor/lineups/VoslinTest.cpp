#include <algorithm>
#include <cmath>
#include <gmock/gmock.h>

#include "editor/lineups/Voslin.h"
#include "tests/editor/lineups/Batters.h"
#include "tests/midseason/Season.h"

namespace lineups {
namespace {

using storage::THand;

constexpr RLine Nine[] = {
    {600, 180, 25, 8, 5, 70, 60, 40, 10}, {580, 170, 30, 4, 8, 50, 45, 12, 6},  {560, 175, 35, 3, 28, 80, 90, 8, 3},
    {550, 150, 28, 1, 40, 75, 130, 2, 1}, {540, 145, 32, 2, 22, 45, 110, 3, 2}, {500, 135, 24, 3, 14, 35, 70, 5, 4},
    {480, 120, 20, 5, 10, 40, 95, 15, 7}, {450, 105, 18, 1, 9, 30, 80, 1, 1},   {420, 95, 12, 4, 2, 20, 65, 10, 5}};

class Voslin : public testing::Test {
protected:
  // The odd ones bat right, the even ones left.
  tVoslinCollection Prepare(bool pitcherBats, RPlatoonFactors factors, const std::optional<RLine>* alike = nullptr) {
    TLineupSpots spots(!pitcherBats);
    for (int slot = 1; slot <= 9; ++slot) {
      const storage::RPlayerRecord card{.Bats = slot % 2 ? THand::Right : THand::Left, .PlatoonRating = 3};
      spots.Announce(FPlayers.Make(alike ? *alike : Nine[slot - 1], card), slot);
      spots.SetPosition(slot, TPosition::None);
    }
    if (pitcherBats) spots.SetPosition(9, TPosition::Pitcher);
    tVoslinCollection optimizer(spots);
    optimizer.PrepareScores(factors, THand::Right);
    return optimizer;
  }

  static std::string ToText(double rating) { return testing::PrintToString(std::lround(rating * 100)); }
  static std::vector<std::string> ToText(const RBestOrders& best) {
    std::vector<std::string> lines;
    for (const auto& order : best.Orders) {
      std::string& line = lines.emplace_back();
      for (const int batter : order.Batters) line += std::to_string(batter);
      line += ' ' + ToText(order.Rating);
    }
    return lines;
  }

  // Against trying every order of those who aren't frozen.
  static void ExpectTheFiveBest(const tVoslinCollection& optimizer) {
    std::vector<int> free;
    double frozen = 0, scores[9][9];
    for (int i = 0; i < 9; ++i) {
      const tOptimumspot& spot = optimizer.GetOptimumSpot(i + 1);
      std::ranges::copy(spot.Scores, scores[i]);
      spot.IsFrozen ? void(frozen += scores[i][i]) : free.push_back(i);
    }
    std::vector<int> order = free;
    std::vector<double> ratings;
    int count = 0;
    do {
      double rating = frozen;
      const int *batter = order.data(), *slot = free.data();
      for (std::size_t left = free.size(); left > 0; --left) rating += scores[*batter++][*slot++];
      if (++count > 5 && rating <= ratings.back()) continue;
      ratings.insert(std::ranges::upper_bound(ratings, rating, std::greater()), rating);
      if (count > 5) ratings.pop_back();
    } while (std::next_permutation(order.data(), order.data() + order.size()));

    const RBestOrders best = *optimizer.FindBestOrders();
    EXPECT_EQ(best.Potential, count);
    ASSERT_EQ(best.Orders.size(), ratings.size());
    for (std::size_t rank = 0; rank < ratings.size(); ++rank)
      EXPECT_NEAR(best.Orders[rank].Rating, ratings[rank], 1e-9);
  }

  TMadePlayers FPlayers;
};

// The figures, in hundredths, come from a model that was written apart.
TEST_F(Voslin, FindsTheFiveBestOrders) {
  const tVoslinCollection withDH = Prepare(false, {0, 0});
  EXPECT_EQ(ToText(withDH.GetRating()), "4951");
  const RBestOrders best = *withDH.FindBestOrders();
  EXPECT_THAT(ToText(best), testing::ElementsAre("314526789 5935", "134526789 5905", "314527689 5886", "314526798 5862",
                                                 "134527689 5856"));
  EXPECT_EQ(best.Evaluated, 3533);
  EXPECT_EQ(withDH.Arrange(best.Orders[0]).GetSpot(5).Player, withDH.GetSpots().GetSpot(2).Player);

  const tVoslinCollection withPitcher = Prepare(true, {0, 0}), platooned = Prepare(false, {4, 2});
  EXPECT_EQ(ToText(withPitcher.GetRating()), "4926");
  EXPECT_EQ(ToText(*withPitcher.FindBestOrders()).front(), "346512789 6754");
  EXPECT_EQ(ToText(platooned.GetRating()), "4836");
  EXPECT_EQ(ToText(*platooned.FindBestOrders()).front(), "341625789 5677");
}

TEST_F(Voslin, RatesNineEqualBattersZero) {
  for (const std::optional<RLine>& alike : {std::optional(Nine[0]), std::optional<RLine>()}) {
    const tVoslinCollection optimizer = Prepare(false, {0, 0}, &alike);
    EXPECT_EQ(optimizer.GetRating(), 0);
    EXPECT_EQ(ToText(*optimizer.FindBestOrders()).front(), "123456789 0");
  }
}

TEST_F(Voslin, MissesNoOrderWhoeverIsFrozen) {
  for (int frozen = 0; frozen < 512; ++frozen) {
    tVoslinCollection optimizer = Prepare(false, {4, 2});
    for (int slot = 1; slot <= 9; ++slot) {
      if (frozen >> (slot - 1) & 1) optimizer.SwitchFrozen(slot);
    }
    SCOPED_TRACE(frozen);
    ExpectTheFiveBest(optimizer);
  }
}

TEST_F(Voslin, MissesNoOrderOfTheStarterTeams) {
  const midseason::TSeason season(0);
  for (const storage::TBBComponent* component :
       season.GetOrganization().CreateComponentList(storage::TComponentKind::Team)) {
    const auto& team = static_cast<const storage::TTeam&>(*component);
    for (const bool usesDH : {false, true}) {
      TLineupSpots spots(team.GetLineups().front(), team, usesDH);
      for (const TPlayer* player : team.GetRosterPlayers()) {
        if (!spots.GetBatters() && player->IsPitcher()) spots.Announce(*player, 9);
      }
      tVoslinCollection optimizer(spots);
      optimizer.PrepareScores({}, THand::Left);
      EXPECT_EQ(optimizer.GetOptimumSpot(9).IsFrozen, !usesDH);
      ExpectTheFiveBest(optimizer);
    }
  }
}

TEST_F(Voslin, StopsWhenItIsTold) {
  int last = 0;
  EXPECT_FALSE(Prepare(false, {}).FindBestOrders([&](int count) { return (last = count) < 100; }));
  EXPECT_EQ(last, 100);
}

TEST(VoslinMarks, GoToTheThreeBestAboveZeroAndTheThreeWorst) {
  const tOptimumspot spot{.Scores = {5, -1, 0, 7, -3, -1, -1, 0, -2}};
  std::string marks;
  for (int slot = 1; slot <= 9; ++slot) marks += ".+-"[static_cast<int>(spot.GetMark(slot))];
  EXPECT_EQ(marks, "+-.+-...-");
}

}  // namespace
}  // namespace lineups
