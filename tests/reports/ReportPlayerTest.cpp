#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "reports/ReportPlayer.h"
#include "storage/season/GameStats.h"
#include "storage/season/Statistics.h"
#include "tests/support/ReportText.h"
#include "tests/support/TestLeague.h"

namespace reports {
namespace {

using support::GetText;
using testing::Contains;
using testing::Not;
using testing::StartsWith;

class PlayerReport : public testing::Test {
protected:
  PlayerReport() { support::FillWithLeague(FDisk, 1, 9); }

  const storage::TOrganization& GetOrganization() const { return *FDisk.GetOrganizations().front(); }

  support::TTestHome FHome;
  storage::TDataDisk FDisk{FHome.GetPath(), "Test"};
};

// The third player of the test league has pitched in the season of his card, and all have batted.
TEST_F(PlayerReport, ShowsWhatThePlayerHasDone) {
  const storage::TPlayer& batter = *FDisk.GetPlayerById(storage::TPlayerId{2});
  const auto ofBatter = GetText(TReportPlayer({.Player = &batter}));
  EXPECT_THAT(ofBatter, Contains(StartsWith("Batting|")));
  EXPECT_THAT(ofBatter, Not(Contains(StartsWith("Pitching|"))));
  EXPECT_THAT(ofBatter, Not(Contains(StartsWith("Season|"))));

  const storage::TPlayer& pitcher = *FDisk.GetPlayerById(storage::TPlayerId{3});
  EXPECT_THAT(GetText(TReportPlayer({.Player = &pitcher})), Contains(StartsWith("Pitching|")));

  const storage::TPlayer rookie(storage::TPlayerId{4}, batter.GetRecord());
  const auto ofRookie = GetText(TReportPlayer({.Player = &rookie}));
  EXPECT_THAT(ofRookie, Contains("Speed|0|"));
  EXPECT_THAT(ofRookie, Not(Contains(StartsWith("Batting|"))));
}

TEST_F(PlayerReport, AddsTheLeaguesSeasonByPosition) {
  const storage::TPlayerId player{2};
  const storage::TComponentId team = GetOrganization().GetTeams().front()->GetId();
  for (const int position : {3, 7, 9}) {
    GetOrganization().GetStatistics().Change(storage::RPlayerFielding{player, team, storage::TPosition(position)},
                                             [&](auto& record) {
                                               record.Counts[storage::TFieldingCount::Games] = 10;
                                               record.Counts[storage::TFieldingCount::Putouts] = position;
                                             });
  }
  const TReportPlayer report({.Player = FDisk.GetPlayerById(player), .Component = &GetOrganization()});
  EXPECT_EQ(report.GetTitle(), "TEAM 1 PLAYER 2  (Test)");
  const auto text = GetText(report);
  EXPECT_THAT(text, Contains("First Base|G|TC|SC|PO|A|E|FLD|TC/G|"));
  EXPECT_THAT(text, Contains("Season|10|3|3|3|0|0|1.000| .30|"));
  EXPECT_THAT(text, Contains("Season|20|16|16|16|0|0|1.000| .80|"));  // the outfield
  EXPECT_THAT(text, Not(Contains(StartsWith("Catcher|G|"))));
}

TEST_F(PlayerReport, SaysWhenHisCardIsNotTheUsualOne) {
  const auto isNote = testing::HasSubstr("Ratings have been modified");
  const storage::TPlayerStats game;
  storage::TPlayer player = *FDisk.GetPlayerById(storage::TPlayerId{2});
  EXPECT_THAT(GetText(TReportPlayer({&player, &GetOrganization(), &game})), Not(Contains(isNote)));
  storage::RPlayerRecord tired = player.GetRecord();
  tired.Speed += 3;
  player.SetRecord(tired);
  EXPECT_THAT(GetText(TReportPlayer({&player, &GetOrganization(), &game})), Contains(isNote));
}

}  // namespace
}  // namespace reports
