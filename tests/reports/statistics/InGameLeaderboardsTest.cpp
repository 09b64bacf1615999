#include <gtest/gtest.h>

#include "reports/statistics/entities/Standings.h"
#include "reports/statistics/leaders/InGameLeaderboards.h"
#include "storage/season/Statistics.h"
#include "tests/support/TestLeague.h"

namespace statistics {

using enum TStatId;
using storage::TBattingCount;
using storage::TRosterIndex;

namespace {

constexpr int NotRanked = TInGameLeaderboards::NotRanked;

class Leaderboards : public testing::Test {
protected:
  Leaderboards() : Disk(Home.GetPath(), "League") {
    support::FillWithLeague(Disk, 4, 4);
    Organization = Disk.GetOrganizations().front().get();
    for (const auto& team : Organization->GetTeams()) team->SetWinsLosses(10, 10);
  }

  // To the players of the league in turn, each with his team: four to a team.
  void HitHomeRuns(std::initializer_list<int> homeRuns) {
    int player = 0;
    for (const int count : homeRuns) {
      const auto& team = Organization->GetTeams()[static_cast<std::size_t>(player / 4)];
      const storage::RPlayerBatting key{.Player = storage::TPlayerId(++player), .Team = team->GetId()};
      Organization->GetStatistics().Change(key, [&](storage::RPlayerBatting& record) {
        record.Counts[TBattingCount::AtBats] = 100;
        record.Counts[TBattingCount::HomeRuns] = count;
      });
    }
  }

  TInGameLeaderboards Rank(int team) const {
    const TOrganizationStandings standings(*Organization);
    return TInGameLeaderboards(*Organization->GetTeams()[static_cast<std::size_t>(team)], standings);
  }

  support::TTestHome Home;
  storage::TDataDisk Disk;
  storage::TOrganization* Organization;
};

}  // namespace

TEST_F(Leaderboards, ShowAllOrNoneOfThoseLevelOnTheLastPlaces) {
  HitHomeRuns({30, 28, 27, 25, 25, 24, 22, 20, 19, 18, 18, 17});
  const struct {
    int Team, Player, Rank;
    bool IsTied;
  } cases[] = {
      {0, 0, 1, false}, {0, 3, 4, true},          {1, 0, 4, true},          {1, 1, 6, false},
      {2, 0, 9, false}, {2, 1, NotRanked, false}, {2, 3, NotRanked, false},
  };
  for (const auto& c : cases) {
    const TInGameLeaderboards boards = Rank(c.Team);
    EXPECT_EQ(boards.GetPlayerLeaderRank(TRosterIndex(c.Player), 0, aidbHR), c.Rank) << c.Team << ", " << c.Player;
    EXPECT_EQ(boards.GetPlayerLeaderTied(TRosterIndex(c.Player), 0, aidbHR), c.IsTied) << c.Team << ", " << c.Player;
  }
  const TInGameLeaderboards boards = Rank(3);
  EXPECT_FALSE(boards.PlayerHasLeaderEntries(TRosterIndex(0)));
  EXPECT_EQ(boards.GetPlayerLeaderboardCount(0, aidlbrNumberEligible, aidbHR), 12);
  EXPECT_EQ(boards.GetPlayerLeaderboardCount(0, aidlbrNumberIneligible, aidbHR), 4);
  EXPECT_EQ(boards.GetPlayerLeaderRank(TRosterIndex(0), 0, aidbG), NotRanked);
  EXPECT_THROW(boards.GetPlayerLeaderTied(TRosterIndex(0), 0, aidbG), std::logic_error);
  EXPECT_THROW(boards.PlayerHasLeaderEntries(TRosterIndex(99)), std::out_of_range);
}

TEST_F(Leaderboards, RankTheTeam) {
  for (int number = 0; number < 4; ++number) {
    const auto& team = Organization->GetTeams()[static_cast<std::size_t>(number)];
    team->SetWinsLosses(10 + number, 10 - number);
    Organization->GetStatistics().Change(storage::RTeamBatting{.Team = team->GetId()},
                                         [&](storage::RTeamBatting& record) {
                                           record.Counts[storage::TTeamCount::Games] = 20;
                                           record.Starters[storage::TPitchingCount::OutsPitched] = 540;
                                           record.Starters[storage::TPitchingCount::EarnedRuns] = 60 + 20 * number;
                                         });
  }
  const TInGameLeaderboards best = Rank(0), worst = Rank(3);
  EXPECT_EQ(best.GetTeamLeaderRank(0, aidpER9), 1);
  EXPECT_FALSE(best.TeamIsLast(0, aidpER9));
  EXPECT_EQ(worst.GetTeamLeaderRank(0, aidpER9), 4);
  EXPECT_TRUE(worst.TeamIsLast(0, aidpER9));
  EXPECT_TRUE(worst.GetTeamLeaderTied(0, aidbHR));  // nobody has hit any
  EXPECT_EQ(worst.GetTeamLeaderboardCount(0, aidlbrNumberTotal, aidpER9), 4);

  // Within its division of two.
  EXPECT_EQ(worst.GetTeamLeaderRank(0, aidstnNumericPlace), 1);
  EXPECT_TRUE(best.TeamIsLast(0, aidstnNumericPlace));
  EXPECT_EQ(best.GetTeamLeaderboardCount(0, aidlbrNumberEligible, aidstnNumericPlace), 2);
  EXPECT_EQ(best.GetTeamLeaderRank(1, aidpER9), NotRanked);  // another category has no places
  EXPECT_THROW(best.GetTeamLeaderRank(0, aidpIP), std::logic_error);
}

}  // namespace statistics
