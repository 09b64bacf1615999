#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "reports/ReportBoxscore.h"
#include "storage/season/Statistics.h"
#include "tests/support/ReportText.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace reports {
namespace {

using support::GetText;
using testing::Contains;
using testing::StartsWith;

class Boxscore : public testing::Test {
protected:
  Boxscore() {
    support::FillWithLeague(FDisk, 2, 12);
    const auto& teams = GetOrganization().GetTeams();
    FBoxscore = support::MakeBoxscore(*teams[0], *teams[1]);
  }

  storage::TOrganization& GetOrganization() const { return *FDisk.GetOrganizations().front(); }

  support::TTestHome FHome;
  storage::TDataDisk FDisk{FHome.GetPath(), "Test"};
  storage::TBoxscore FBoxscore;
};

TEST_F(Boxscore, PutsTwelveInningsIntoALineScore) {
  const auto report = GetText(TReportBoxscore(FBoxscore, {}));
  EXPECT_EQ(report[0], "Team|1|2|3|4|5|6|7|8|9|R|H|E| |LOB|DP|");
  EXPECT_EQ(report[2], "New Harbor Nine 2|0|0|1|0|0|0|0|0||1|1|0||0|0|");

  FBoxscore.Innings.resize(13);
  FBoxscore.Visitors.Stats.Totals.TriplePlays = 1;
  const auto longGame = GetText(TReportBoxscore(FBoxscore, {}));
  EXPECT_EQ(longGame[0], "Team|1|2|3|4|5|6|7|8|9|10|11|12|");
  EXPECT_EQ(longGame[4], "Team|13|R|H|E| |LOB|DP|TP|");
}

TEST_F(Boxscore, ListsPitchersFieldingWithTheirPitching) {
  support::EditLine(FBoxscore.Home, 1).Putouts = 2;
  support::EditLine(FBoxscore.Home, 2).Putouts = 6;
  const auto report = GetText(TReportBoxscore(FBoxscore, {}));
  EXPECT_THAT(report, Contains("T. Player 2, c||0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0||6|0|0|0|0|"));
  EXPECT_THAT(report, Contains("T. Player 1, p||0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|||||||"));
  EXPECT_THAT(report, Contains("T. Player 1|50| .0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0||2|0|0|0||"));
}

TEST_F(Boxscore, NotesWhoWasHurtOrSentOff) {
  const auto setStatus = [&](std::size_t place, storage::TRole role, std::uint16_t days) {
    FBoxscore.Home.Statuses[place]->Role = role;
    FBoxscore.Home.Statuses[place]->Value = days;
  };
  setStatus(1, storage::TRole::Injured, 1);
  setStatus(2, storage::TRole::Injured, 3);
  setStatus(3, storage::TRole::Ejected, 0);
  support::EditLine(FBoxscore.Home, 5).GrandSlams = 1;
  const auto report = GetText(TReportBoxscore(FBoxscore, {}));
  EXPECT_THAT(report, Contains("INJURIES  :   T. Player 2 (1 day), T. Player 3 (3 days)"));
  EXPECT_THAT(report, Contains("EJECTIONS :   T. Player 4"));
  EXPECT_THAT(report, Contains("GRAND SLAM :   T. Player 5"));
}

// Player 2 of the home team bats .250 today. In the season he has 29 hits in 96 at bats, today's among them once the
// game is over.
TEST_F(Boxscore, TakesAveragesFromTheSeason) {
  const storage::TPlayerId player = FBoxscore.Home.Players[1]->GetId();
  support::EditLine(FBoxscore.Home, 2).AtBats = 4;
  support::EditLine(FBoxscore.Home, 2).Hits = {1, 0, 0, 0};
  const storage::TComponentId team = FBoxscore.Home.Key.Team;
  GetOrganization().GetStatistics().Change(storage::RPlayerBatting{player, team}, [](auto& record) {
    record.Counts[storage::TBattingCount::AtBats] = 96;
    record.Counts[storage::TBattingCount::Singles] = 29;
  });
  // The cell before those of the field.
  const auto getAverage = [&](const TReportBoxscore::RGame& game) {
    const std::string today = "T. Player 2, c||4|0|1|0|0|0|0|1|0|0|0|0|0|0|0|0|0|", field = "|0|0|0|0|0|";
    for (const std::string& line : GetText(TReportBoxscore(FBoxscore, game)))
      if (line.starts_with(today)) return line.substr(today.size(), line.size() - today.size() - field.size());
    return std::string("no line");
  };
  EXPECT_EQ(getAverage({.VisitorsNumber = 30, .HomeNumber = 31, .Season = &GetOrganization()}), " .302");
  EXPECT_EQ(getAverage({.IsOver = false, .VisitorsNumber = 30, .Season = &GetOrganization()}), " .300");
  EXPECT_EQ(getAverage({.IsOver = false}), " .250");
  EXPECT_EQ(getAverage({}), "");  // not a league's game

  FBoxscore.Rules.StatisticsToDate = true;
  FBoxscore.Home.StatisticsToDate.push_back({.Player = player, .AtBats = 40, .HomeRuns = 10});
  EXPECT_EQ(getAverage({.VisitorsNumber = 30}), " .250");
}

TEST_F(Boxscore, TellsTheConditionsOfTheGame) {
  FBoxscore.Rules.BallparkEffects = true;
  FBoxscore.Rules.BallparkRating = -7;
  FBoxscore.Rules.WindDirection = storage::TWindDirection::Out;
  const TReportBoxscore::RGame game{.Result = {.Status = storage::TGameStatus::Final, .Kind = 2},
                                    .Date = storage::RDate{.Day = 5, .Month = 4, .Year = 1998},
                                    .VisitorsNumber = 30,
                                    .HomeNumber = 31};
  const TReportBoxscore report(FBoxscore, game);
  EXPECT_EQ(report.GetTitle(), "New Harbor Nine 1 at New Harbor Nine 2");
  const auto text = GetText(report);
  EXPECT_THAT(text, Contains("New Harbor Nine 2 (Game 31)"));
  EXPECT_THAT(text, Contains("  Night Game played on Sunday, April 5, 1998"));
  EXPECT_THAT(text, Contains(StartsWith("  Regulation Game,   Time: ")));
  EXPECT_THAT(text, Contains("  Wind Strength = NONE  Wind Direction = NONE"));
  EXPECT_THAT(text, Contains("  BallPark Rating = -7"));

  FBoxscore.Visitors = {};
  EXPECT_EQ(TReportBoxscore(FBoxscore, {}).GetTitle(), "?? at New Harbor Nine 2");
}

}  // namespace
}  // namespace reports
