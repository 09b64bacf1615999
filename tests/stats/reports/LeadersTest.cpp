#include <algorithm>
#include <gtest/gtest.h>
#include <random>

#include "reports/statistics/leaders/LeaderBoardStats.h"
#include "stats/reports/Leaders.h"

namespace stats {
namespace {

using enum statistics::TStatId;

struct THitter final : statistics::TReportEntity {
  THitter(int homeRuns, int appearances) : HomeRuns(homeRuns), Appearances(appearances) {}
  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override {
    if (def.Id == aidIdentity) return statistics::RDataValue("Same");
    return statistics::Whole(def.Id == aidbHR ? HomeRuns : Appearances);
  }
  int HomeRuns, Appearances;
};

TEST(Leaders, ThoseLevelWithTheFirstOneCutGoIntoTheTieLineInAnyOrderOfGathering) {
  const struct {
    std::vector<int> Values;
    std::size_t Top;
    std::vector<int> Ranks;
    std::size_t Tied;
  } cases[] = {
      {{5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5}, 10, {}, 12},
      {{20, 19, 18, 17, 16, 15, 14, 13, 12, 7, 7}, 10, {1, 2, 3, 4, 5, 6, 7, 8, 9}, 2},
      {{20, 19, 18, 17, 16, 15, 14, 13, 7, 7}, 10, {1, 2, 3, 4, 5, 6, 7, 8, 9, 0}, 0},
      {{9, 8, 8, 8, 4}, 10, {1, 2, 0, 0, 5}, 0},
      {{9, 8, 3, 3, 3}, 2, {1, 2}, 0},
      {{9, 9}, 0, {}, 0},
  };
  std::mt19937 random(1);
  for (const auto& c : cases) {
    std::vector<THitter> hitters;
    for (const int value : c.Values) hitters.emplace_back(value, 100 + static_cast<int>(hitters.size()));
    std::vector<const statistics::TReportEntity*> rows;
    for (const THitter& hitter : hitters) rows.push_back(&hitter);
    for (int round = 0; round < 20; ++round) {
      std::ranges::shuffle(rows, random);
      const RLeaders leaders = FindLeaders(rows, statistics::GetSortKeys({aidbHR, true}), c.Top);
      std::vector<int> ranks;
      for (const RLeaders::REntry& entry : leaders.Listed) {
        EXPECT_EQ(entry.Row, &hitters[ranks.size()]) << "of equals, he with fewer appearances is first";
        ranks.push_back(entry.Rank);
      }
      EXPECT_EQ(ranks, c.Ranks);
      ASSERT_EQ(leaders.Tied, c.Tied);
      if (c.Tied == 0) continue;
      EXPECT_EQ(TieText(c.Tied, leaders.CutOff, true),
                std::to_string(c.Tied) + " players tied at " + std::to_string(c.Values.back()));
    }
  }
}

TEST(Leaders, ATieIsNamedAsPeopleWriteIt) {
  const struct {
    statistics::RDataValue Value;
    const char* Text;
  } cases[] = {{statistics::Real(3, 0.5), "1 player tied at 0.500"},
               {statistics::Real(1, -0.5), "1 player tied at -0.5"},
               {statistics::Real(2, 3.25), "1 player tied at 3.25"}};
  for (const auto& c : cases) EXPECT_EQ(TieText(1, c.Value, true), c.Text);
}

}  // namespace
}  // namespace stats
