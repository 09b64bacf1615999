#include <gtest/gtest.h>

#include "storage/season/Statistics.h"
#include "tests/engine/PlayedGame.h"
#include "tests/support/TestLeague.h"

namespace engine {
namespace {

using storage::TBattingCount;
using enum statistics::TStatId;
using enum statistics::TStatSource;

constexpr TRosterIndex Slugger{3};

// A game between two teams of a league whose players have a season behind them.
class GameStatistics : public testing::Test {
protected:
  GameStatistics() : FDisk(FHome.GetPath(), "League") {
    support::FillWithLeague(FDisk, 4, 10);
    storage::TOrganization& league = *FDisk.GetOrganizations().front();
    int homeRuns = 0;
    for (const auto& team : league.GetTeams()) {
      const storage::RPlayerBatting key{.Player = team->GetRoster().at(3), .Team = team->GetId()};
      league.GetStatistics().Change(key, [&](storage::RPlayerBatting& record) {
        record.Counts[TBattingCount::AtBats] = 100;
        record.Counts[TBattingCount::HomeRuns] = ++homeRuns;
      });
    }
    Game.SetTeam(TSide::Visitors, league.GetTeams()[0].get(), nullptr, false);
    Game.SetTeam(TSide::Home, league.GetTeams()[3].get(), nullptr, false);
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      Game.EditLineupCard(side).LoadLineup(Game.GetLineupCard(side).GetTeam()->FindLineup("Usual"));
    }
    Game.ExecuteCommand(TCommand::PlayGame);
    Game.EditLineupCard(TSide::Home).EditRecord(Slugger).Hits[3] = 2;
    Game.EditLineupCard(TSide::Home).EditRecord(Slugger).RunsAllowed = 1;
  }

  // The statistics are read again.
  void Damage(const std::string& file) {
    FHome.Put("League.WDD/ORG00001/" + file, "no");
    FDisk.GetOrganizations().front()->GetStatistics().Close();
  }

private:
  support::TTestHome FHome;
  storage::TDataDisk FDisk;
  TTables FTables = MakePlayTables(WithHeader("nothing", ""));

protected:
  TPlayedGame Game{FTables};
};

TEST_F(GameStatistics, ThatCannotBeReadAreUnknownAndToldOnce) {
  Damage("PlyrOff.DAT");
  const TGameStatistics& statistics = Game.GetStatistics();
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    EXPECT_FALSE(statistics.FindPlayerStat(side, Slugger, sdsNOW, aidbHR));
    EXPECT_EQ(statistics.GetPlayerStat(side, Slugger, sdsQD, aidbHR), 0);
    EXPECT_FALSE(statistics.FindPlayerPlace(side, Slugger, 0, aidbHR));
  }
  EXPECT_EQ(statistics.GetPlayerStat(TSide::Home, Slugger, sdsGM, aidbHR), 2);
  EXPECT_EQ(Game.Notices.Texts.size(), 1u);
}

TEST_F(GameStatistics, OfACardWithoutASeasonFailNoPlay) {
  const_cast<storage::TPlayer*>(Game.GetLineupCard(TSide::Home).GetPlayer(Slugger))->SetSeasonStats(nullptr);
  EXPECT_EQ(Game.GetStatistics().GetPlayerStat(TSide::Home, Slugger, sdsDD, aidbAVG), 0);
}

TEST_F(GameStatistics, ComeFromTheCardTheLeagueAndToday) {
  const TGameStatistics& statistics = Game.GetStatistics();
  const struct {
    statistics::TStatSource Source;
    statistics::TStatId Statistic;
    int Value;
  } cases[] = {
      {sdsQD, aidbHR, 4}, {sdsGM, aidbHR, 2}, {sdsNOW, aidbHR, 6}, {sdsDD, aidbAVG, 208}, {sdsDD, aidbPA, 504}};
  for (const auto& c : cases) {
    EXPECT_EQ(statistics.GetPlayerStat(TSide::Home, Slugger, c.Source, c.Statistic), c.Value)
        << static_cast<int>(c.Source) << " " << ToInt(c.Statistic);
  }
  EXPECT_EQ(statistics.GetTeamStat(TSide::Home, TStatisticCategory::InGame, aidbHR), 2);
  EXPECT_EQ(statistics.GetTeamStat(TSide::Home, TStatisticCategory::InGame, aidpUER), 1);
  EXPECT_THROW(statistics.GetTeamStat(TSide::Home, TStatisticCategory::InGame, aidbAVG), std::runtime_error);
}

TEST_F(GameStatistics, KnowWhoLeadsTheLeague) {
  const TGameStatistics& statistics = Game.GetStatistics();
  EXPECT_TRUE(statistics.IsLeader(TSide::Home, Slugger));
  EXPECT_EQ(statistics.FindPlayerPlace(TSide::Home, Slugger, 0, aidbHR)->Rank, 1);
  EXPECT_EQ(statistics.FindPlayerPlace(TSide::Visitors, Slugger, 0, aidbHR)->Rank, 4);
  Game.SetBroadcastStatistics(false);
  EXPECT_FALSE(statistics.IsLeader(TSide::Home, Slugger));
}

}  // namespace
}  // namespace engine
