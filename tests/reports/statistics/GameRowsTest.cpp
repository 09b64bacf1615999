#include <gtest/gtest.h>

#include "reports/statistics/entities/ReportEntityGame.h"
#include "reports/statistics/entities/ReportEntityStatsPlayerTotals.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace statistics {

using enum TStatId;
using storage::TGameStatus;
using storage::TSide;

namespace {

class GameRows : public testing::Test {
protected:
  GameRows() { support::FillWithLeague(FDisk, 2, 10); }

  const storage::TTeam& GetTeam(int number) const {
    return *FDisk.GetOrganizations().front()->GetTeams()[static_cast<std::size_t>(number - 1)];
  }

  support::TTestHome FHome;
  storage::TDataDisk FDisk{FHome.GetPath(), "Test"};
};

std::string Text(const TReportEntity& row, TStatId id, int param = 0) {
  return std::string(row.GetValue({.Id = id, .Param = param}).GetText());
}

}  // namespace

TEST_F(GameRows, NameThePitchersOfRecordOfTheSideThatWonOrLost) {
  const struct {
    int VisitorsRuns, HomeRuns;
    const char *VisitorsDecision, *VisitorsSave, *HomeDecision, *HomeSave;
  } cases[] = {
      {4, 2, "W, T. Player 1", "None", "L, T. Player 2", ""},
      {2, 4, "L, T. Player 2", "", "W, T. Player 1", "None"},
      {3, 3, "", "", "", ""},
  };
  for (const auto& c : cases) {
    storage::RGameResult result{.WinningPitcher = storage::TPlayerId{1}, .LosingPitcher = storage::TPlayerId{2}};
    result.Visitors.Runs = static_cast<std::int16_t>(c.VisitorsRuns);
    result.Home.Runs = static_cast<std::int16_t>(c.HomeRuns);
    const TReportEntityGameSummary visitors({.Result = &result, .Side = TSide::Visitors, .Component = &GetTeam(1)});
    const TReportEntityGameSummary home({.Result = &result, .Side = TSide::Home, .Component = &GetTeam(2)});
    EXPECT_EQ(Text(visitors, aidgsrWLPitcher), c.VisitorsDecision);
    EXPECT_EQ(Text(visitors, aidgsrSavePitcher), c.VisitorsSave);
    EXPECT_EQ(Text(home, aidgsrWLPitcher), c.HomeDecision);
    EXPECT_EQ(Text(home, aidgsrSavePitcher), c.HomeSave);
    EXPECT_EQ(Text(home, aidgsrStartPitcher), "Not Recorded");
  }
}

TEST_F(GameRows, TellWhenAndHowAGameWasPlayed) {
  const storage::RGameResult result{.Status = TGameStatus::Called,
                                    .Kind = 3,
                                    .Number = 2,
                                    .StartTime = {.Hour = 19},
                                    .EndTime = {.Hour = 21, .Minute = 30}};
  const TReportEntityGameSummary row(
      {.Result = &result, .Date = {.Day = 5, .Month = 4, .Year = 1998}, .Side = TSide::Visitors, .GamesBefore = 40});
  EXPECT_EQ(std::get<int>(row.GetValue({.Id = aidgsrGameNumber}).Value), 42);
  EXPECT_EQ(Text(row, aidgsrDateTime), "04/05/1998 (2)");
  EXPECT_EQ(Text(row, aidgsrLongGameType), "2nd Game of DoubleHeader");
  EXPECT_EQ(Text(row, aidgsrScheduleData), "Sunday, April 5, 1998");
  EXPECT_EQ(Text(row, aidgsrGameStatus), "Regulation Game, Shortened by Rain");
  EXPECT_FALSE(TReportEntityGameSummary({}).GetValue({.Id = aidgsrGameStatus}).HasValue());
}

TEST_F(GameRows, LeaveHalfInningsEmptyThatHaventBegun) {
  const struct {
    const char* When;
    TGameStatus Status;
    TSide LastHalf;
    int VisitorsRuns, HomeRuns;  // in the ninth
    const char *Visitors, *Home;
  } cases[] = {
      {"top, no runs yet", TGameStatus::InProgress, TSide::Visitors, 0, 0, "", ""},
      {"top, a run", TGameStatus::InProgress, TSide::Visitors, 1, 0, "1", ""},
      {"bottom, no runs yet", TGameStatus::InProgress, TSide::Home, 0, 0, "0", ""},
      {"over after the top", TGameStatus::Final, TSide::Visitors, 0, 0, "0", ""},
      {"over after the bottom", TGameStatus::Final, TSide::Home, 0, 0, "0", "0"},
  };
  for (const auto& c : cases) {
    storage::TBoxscore boxscore = support::MakeBoxscore(GetTeam(1), GetTeam(2));
    boxscore.Status = c.Status;
    boxscore.LastHalf = c.LastHalf;
    boxscore.Innings[8].Visitors.Runs = static_cast<std::uint8_t>(c.VisitorsRuns);
    boxscore.Innings[8].Home.Runs = static_cast<std::uint8_t>(c.HomeRuns);
    EXPECT_EQ(Text(TReportEntityGameTeam(boxscore, TSide::Visitors), colInningRuns, 9), c.Visitors) << c.When;
    EXPECT_EQ(Text(TReportEntityGameTeam(boxscore, TSide::Home), colInningRuns, 9), c.Home) << c.When;
    EXPECT_EQ(Text(TReportEntityGameTeam(boxscore, TSide::Home), colInningRuns, 3), "1") << c.When;
    EXPECT_EQ(Text(TReportEntityGameTeam(boxscore, TSide::Visitors), colInningRuns, 10), "") << c.When;
  }
}

TEST_F(GameRows, SumUpWhatATeamDid) {
  storage::TTeamBoxscore team = support::MakeTeamBoxscore(GetTeam(1));
  for (const int place : {2, 3, 4}) {
    storage::RPlayerGameRecord& line = support::EditLine(team, place);
    line.AtBats = 4;
    line.Hits = {1, 0, 0, 0};
    line.DoublePlays = 1;  // the same one
    line.PassedBalls = place == 2;
  }
  team.Stats.Totals.DoublePlays = 1;
  const TReportEntityStatsPlayerTotalsGame totals(team);
  const auto getNumber = [&](TStatId id) { return totals.GetNumber({TStatSource::sdsGM, id}).Value; };
  EXPECT_EQ(getNumber(aidbAB), 12);
  EXPECT_EQ(getNumber(aidfDP), 1);
  EXPECT_EQ(getNumber(aidfPB), 1);
  EXPECT_EQ(Text(totals, colLineName), "Totals");
  EXPECT_FALSE(totals.GetValue({TStatSource::sdsGM, aidbAVG}).HasValue());
}

// The season of player n of the test league has 100 + n hits in 500 at bats.
TEST_F(GameRows, SumUpSeasonsOfCards) {
  const TReportEntityStatsPlayerTotals totals(GetTeam(1).GetRosterPlayers(), "Bench", {.Source = TStatSource::sdsDD});
  EXPECT_EQ(totals.GetNumber({TStatSource::sdsDD, aidbH}).Value, 1055);
  EXPECT_EQ(totals.GetNumber({TStatSource::sdsDD, aidbH, -1}).Value, 105.5);
  EXPECT_EQ(totals.GetNumber({TStatSource::sdsDD, aidbAVG}).Value, 0.211);
  EXPECT_EQ(totals.GetNumber({TStatSource::sdsYolt, aidaStartGrade}).Status, TValueStatus::None);  // some don't pitch
  EXPECT_EQ(Text(totals, aidIdentity), "Bench");
}

}  // namespace statistics
