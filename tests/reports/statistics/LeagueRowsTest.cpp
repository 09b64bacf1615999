#include <gtest/gtest.h>

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/entities/ReportEntityStatsComponent.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/GameStats.h"
#include "storage/season/OrgStats.h"
#include "tests/support/TestLeague.h"

namespace statistics {

using enum TStatId;
using enum TStatSource;
using storage::TBattingCount;
using storage::TFieldingCount;
using storage::TPitchingCount;

namespace {

std::shared_ptr<storage::TOrgPlayerStats> MakeSwingman() {
  auto stats = std::make_shared<storage::TOrgPlayerStats>();
  stats->Pitching.emplace();
  (*stats->Pitching)[TPitchingCount::Wins] = 12;
  (*stats->Pitching)[TPitchingCount::OutsPitched] = 300;
  (*stats->Pitching)[TPitchingCount::EarnedRuns] = 40;
  (*stats->Pitching)[TPitchingCount::Games] = 40;
  (*stats->Pitching)[TPitchingCount::GamesStarted] = 15;
  (*stats->Pitching)[TPitchingCount::InheritedRunners] = 8;
  (*stats->Pitching)[TPitchingCount::InheritedRunnersScored] = 2;
  stats->Relief.emplace();
  (*stats->Relief)[TPitchingCount::Wins] = 3;
  (*stats->Relief)[TPitchingCount::OutsPitched] = 30;
  (*stats->Relief)[TPitchingCount::EarnedRuns] = 10;
  (*stats->Relief)[TPitchingCount::Games] = 25;
  return stats;
}

}  // namespace

TEST(LeagueSeason, TellsStartsFromRelief) {
  const TReportEntityStatsPlayer row({.LeagueStats = MakeSwingman()}, {});
  const struct {
    TStatId Id;
    double Value;
  } cases[] = {
      {aidpW, 12},   {aidspW, 9},   {aidrpW, 3},    {aidspG, 15}, {aidrpG, 25},
      {aidspER9, 3}, {aidrpER9, 9}, {aidpIRSP, 25}, {aidbAB, 0},
  };
  for (const auto& c : cases) EXPECT_EQ(row.GetNumber({sdsQD, c.Id}).Value, c.Value) << GetStatistic(c.Id).Name;
}

TEST(LeagueSeason, HoldsTheGameBeingPlayedToDate) {
  storage::TPlayerStats game;
  game.Now.PitchingEntry = 0;
  game.Now.Record.Set(storage::TGameFlag::Win);
  game.Now.Record.OutsPitched = 27;
  game.Now.Record.HitsAllowed = {2, 0, 0, 0};
  const storage::TPlayer pitcher(storage::TPlayerId{1}, {.LastName = "Brown", .FirstName = "Al"});
  const TReportEntityStatsPlayer row({.Player = &pitcher, .LeagueStats = MakeSwingman(), .GameStats = &game}, {},
                                     TRowName::None, TLineName::WithDecision);
  EXPECT_EQ(row.GetNumber({sdsNOW, aidpW}).Value, 13);
  EXPECT_EQ(row.GetNumber({sdsNOW, aidpIP}).Value, 109);
  EXPECT_EQ(row.GetNumber({sdsNOW, aidpH}).Status, TValueStatus::None);  // isn't kept up
  EXPECT_EQ(row.GetValue({sdsGM, colLineName}).GetText(), "A. Brown,  W, 13- 0");

  const TReportEntityStatsPlayer newcomer({.GameStats = &game}, {});
  EXPECT_EQ(newcomer.GetNumber({sdsNOW, aidpW}).Value, 1);
  EXPECT_EQ(newcomer.GetValue({sdsNOW, aidpWiLo}).Status, TValueStatus::None);  // a record needs a season
}

TEST(LeagueSeason, KeepsStreaks) {
  auto stats = std::make_shared<storage::TOrgPlayerStats>();
  stats->PitchingStreaks.emplace();
  stats->PitchingStreaks->ScorelessOuts = {.Current = 14, .Longest = 40};
  const TReportEntityStatsPlayer row({.LeagueStats = stats}, {});
  EXPECT_EQ(row.GetNumber({sdsQD, aidpSHOICur}).Value, 4.2);
  EXPECT_EQ(row.GetNumber({sdsQD, aidpSHOOLong}).Value, 40);
  EXPECT_EQ(row.GetNumber({sdsQD, aidbHitCur}).Status, TValueStatus::None);
  EXPECT_EQ(row.GetNumber({sdsDD, aidbHitCur}).Status, TValueStatus::Partial);
}

TEST(LeagueSeason, QualifiesForLeaderBoardsByTheGamesOfTheTeam) {
  const auto batter = [](int atBats, int homeRuns) {
    auto stats = std::make_shared<storage::TOrgPlayerStats>();
    stats->Batting.emplace();
    (*stats->Batting)[TBattingCount::AtBats] = atBats;
    (*stats->Batting)[TBattingCount::HomeRuns] = homeRuns;
    return stats;
  };
  const auto pitcher = [](int outs) {
    auto stats = std::make_shared<storage::TOrgPlayerStats>();
    stats->Pitching.emplace();
    (*stats->Pitching)[TPitchingCount::OutsPitched] = outs;
    (*stats->Pitching)[TPitchingCount::Games] = 1;
    return stats;
  };
  const struct {
    std::shared_ptr<storage::TOrgPlayerStats> Stats;
    TStatId Id;
    int TeamGames;
    bool IsQualified;
  } cases[] = {
      {batter(62, 0), aidbAVG, 20, true},     {batter(61, 0), aidbAVG, 20, false},   {batter(62, 0), aidbAVG, 0, false},
      {batter(62, 0), aidbPAHR, 20, false},   {batter(62, 1), aidbPAHR, 20, true},   {pitcher(60), aidpER9, 20, true},
      {pitcher(59), aidpER9, 20, false},      {pitcher(20), aidpOBA, 20, true},      {pitcher(18), aidpOBA, 20, false},
      {MakeSwingman(), aidrpPCT, 81, true},   {MakeSwingman(), aidrpPCT, 82, false}, {nullptr, aidbHR, 20, false},
      {batter(62, 0), aidbHitCur, 20, false},
  };
  for (const auto& c : cases) {
    const TReportEntityStatsPlayer row({.LeagueStats = c.Stats}, {});
    EXPECT_EQ(row.IsLeaderQualified(c.Id, c.TeamGames), c.IsQualified) << GetStatistic(c.Id).Name;
  }
}

class PlayerTeams : public testing::Test {
protected:
  PlayerTeams() : Disk(Home.GetPath(), "League") {
    support::FillWithLeague(Disk, 4, 3);
    Organization = Disk.GetOrganizations().front().get();
  }

  std::string Text(const storage::TBBComponent& component, int player, TStatId id) const {
    const TReportEntityStatsPlayer row(
        {.Player = Disk.GetPlayerById(storage::TPlayerId(player)), .Component = &component}, {});
    return std::string(row.GetValue({sdsQD, id}).GetText());
  }

  support::TTestHome Home;
  storage::TDataDisk Disk;
  storage::TOrganization* Organization;
};

TEST_F(PlayerTeams, AreFoundOnTheRosters) {
  EXPECT_EQ(Text(*Organization, 1, colTeamCity), "New Harbor");
  EXPECT_EQ(Text(*Organization, 1, colCurrentTeam), "NH Coa");

  const auto& teams = Organization->GetTeams();
  teams[1]->AddPlayer(storage::TPlayerId{1});
  EXPECT_EQ(Text(*Organization, 1, colTeamInitials), "2 T");
  EXPECT_EQ(Text(*Organization, 1, colCurrentTeam), "2 Tms");

  teams[0]->RemovePlayer(storage::TPlayerId{2});
  EXPECT_EQ(Text(*Organization, 2, colCurrentTeam), "None");
  EXPECT_EQ(Text(*Organization, 2, colTeamInitials), "");
  EXPECT_EQ(Text(*teams[0], 2, colTeamInitials), "NH");
}

namespace {

// 40 games of a team that scores in the first and in the last inning only.
std::shared_ptr<storage::TOrgComponentStats> MakeTeamSeason() {
  auto stats = std::make_shared<storage::TOrgComponentStats>();
  stats->Team.emplace();
  (*stats->Team)[storage::TTeamCount::Games] = 40;
  (*stats->Team)[InInning(storage::TTeamCount::Runs, 1)] = 30;
  (*stats->Team)[InInning(storage::TTeamCount::Runs, 12)] = 90;
  (*stats->Team)[InInning(storage::TTeamCount::OpponentsLeftOnBase, 3)] = 7;
  stats->Batting.emplace();
  (*stats->Batting)[TBattingCount::Runs] = 120;
  (*stats->Batting)[TBattingCount::Games] = 360;
  return stats;
}

}  // namespace

TEST_F(PlayerTeams, HaveRowsOfTheirOwn) {
  const auto stats = MakeTeamSeason();
  const storage::TBBComponent &team = *Organization->GetTeams()[0], &division = *Organization->GetDivisions()[0];
  const auto number = [&](const storage::TBBComponent& component, TRunsRow runs, TStatId id, int param = 0) {
    return TReportEntityStatsComponent({&component, stats}, runs, true).GetNumber({sdsQD, id, param});
  };
  EXPECT_EQ(number(team, TRunsRow::Own, aidbRpG).Value, 3);  // by the team's games, not its players'
  EXPECT_EQ(number(team, TRunsRow::Own, aidtsrRunsLate).Value, 90);
  EXPECT_EQ(number(team, TRunsRow::OwnPercent, aidtsrRunsByInning, 1).Value, 25);
  EXPECT_EQ(number(team, TRunsRow::OwnPercent, aidtsrRunsByInning, 11).Status, TValueStatus::None);
  EXPECT_EQ(number(team, TRunsRow::OpponentsPercent, aidtsrRunsEarly).Status, TValueStatus::Undefined);
  EXPECT_EQ(number(team, TRunsRow::Opponents, aidtsrLOBTotal).Value, 7);
  EXPECT_EQ(number(division, TRunsRow::Own, aidtsrG).Value, 20);
  EXPECT_EQ(number(division, TRunsRow::Own, aidtsrG).Status, TValueStatus::Partial);

  const auto total = [&](std::bitset<16> positions) {
    const TReportEntityStatsComponent row({&division, stats, positions}, TRunsRow::Own, false);
    return std::string(row.GetValue({sdsQD, aidIdentity}).GetText());
  };
  EXPECT_EQ(total(storage::RStatsRequest::AllPositions), "Coast East");
  EXPECT_EQ(total(1 << 2), "Catchers Total");
  EXPECT_EQ(total(1 << 7 | 1 << 8 | 1 << 9), "Outfielders Total");
  EXPECT_EQ(total(1 << 2 | 1 << 3), "Position");
}

}  // namespace statistics
