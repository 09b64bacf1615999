#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/reports/ReportBenchAndBullpen.h"
#include "game/reports/ReportWhosePitching.h"
#include "game/reports/VerbalRatings.h"
#include "reports/ReportBBFieldProps.h"
#include "storage/settings/Profile.h"
#include "tests/engine/TestGame.h"
#include "tests/support/ReportText.h"
#include "tests/support/TestLeague.h"

namespace game {
namespace {

using enum statistics::TStatId;
using engine::Pitcher;
using engine::TSide;
using storage::TCondition;
using support::GetText;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// The home team is in the field; its first pitcher of ten is on the mound.
class DecisionReports : public testing::Test {
protected:
  DecisionReports() { FGame.ExecuteCommand(engine::TCommand::PlayGame); }

  void SetCondition(engine::TRosterIndex player, TCondition condition) {
    FGame.EditLineupCard(TSide::Home).EditStatus(player).Condition.emplace().Condition = condition;
  }
  std::string GetSituation(statistics::TStatId id) const {
    return std::string(TReportEntitySituation(FGame, TSide::Home).GetValue({.Id = id}).GetText());
  }

  engine::TTestEngine FGame;
};

TEST_F(DecisionReports, OfferWhoIsFitToPlay) {
  SetCondition(Pitcher(1), TCondition::Tired);
  SetCondition(Pitcher(2), TCondition::Itchy);
  const auto bullpen = GetText(TReportBenchAndBullpen(FGame, TBenchReport::DefensiveBullpen));
  EXPECT_THAT(bullpen, Not(Contains(StartsWith("Player15,"))));  // he is pitching
  EXPECT_THAT(bullpen, Not(Contains(StartsWith("Player16"))));
  EXPECT_THAT(bullpen, Contains(StartsWith("Player17")));
  EXPECT_THAT(bullpen, Not(Contains(StartsWith("Player10"))));

  for (int i = 1; i < 10; ++i) SetCondition(Pitcher(i), TCondition::Bushed);
  EXPECT_THAT(GetText(TReportBenchAndBullpen(FGame, TBenchReport::DefensiveBullpen)), Contains("No Players Available"));
}

TEST_F(DecisionReports, OfferTheBetterArmFirst) {
  for (const auto& [substitute, arm] : {std::pair(0, 27), std::pair(1, 33), std::pair(2, 30)}) {
    storage::RPlayerRecord shortstop{.Arm = static_cast<std::uint8_t>(arm), .PrimaryPosition = 6};
    shortstop.LastName = std::to_string(arm);
    shortstop.FieldingRatings[5] = 8;
    FGame.EditLineupCard(TSide::Home).EditPlayer(engine::Substitute(substitute)).SetRecord(shortstop);
  }
  const auto report = GetText(TReportBenchAndBullpen(FGame, TBenchReport::DefensiveBench));
  const auto first = std::ranges::find_if(report, [](const std::string& line) { return line.starts_with("33,"); });
  ASSERT_NE(first, report.end());
  EXPECT_THAT(std::vector(first, first + 3), ElementsAre(StartsWith("33,"), StartsWith("30,"), StartsWith("27,")));
}

TEST_F(DecisionReports, ShowTheNextBatters) {
  while (FGame.GetBattingSide() != TSide::Visitors || FGame.GetBattingSlot(TSide::Visitors) != 8) {
    FGame.PlayOneCommand();
  }
  for (const auto kind : {TBenchReport::DefensiveBullpen, TBenchReport::OffensiveBatters}) {
    const auto report = GetText(TReportBenchAndBullpen(FGame, kind));
    EXPECT_THAT(std::vector(report.begin() + 2, report.begin() + 6),
                ElementsAre(StartsWith("8|"), StartsWith("9|"), StartsWith("1|"), StartsWith("2|")));
  }
}

TEST_F(DecisionReports, ShowWhereNobodyPlays) {
  const auto getBox = [&] {
    const auto report = GetText(TReportBenchAndBullpen(FGame, TBenchReport::DefensiveBench));
    return std::vector(report.begin(), report.begin() + 6);
  };
  EXPECT_THAT(getBox(), ElementsAre("UNFILLED POSITIONS", " |", " |", " |", " |", " |"));
  auto& card = FGame.EditLineupCard(TSide::Home);
  card.AssignSlot(card.GetStatus(card.GetPositionPlayer(engine::TPosition::CenterField))->Slot, engine::NoPlayer,
                  engine::TPosition::None);
  EXPECT_THAT(getBox(), ElementsAre("UNFILLED POSITIONS", "Center Field|", " |", " |", " |", " |"));
}

TEST_F(DecisionReports, TellTheSituationInWords) {
  EXPECT_EQ(GetSituation(colInning), "Top of the 1st");
  EXPECT_EQ(GetSituation(colOuts), "No Outs");
  EXPECT_EQ(GetSituation(colRunners), "Bases Empty");
  EXPECT_EQ(GetSituation(colScore), "Tied at 0");
  EXPECT_EQ(GetSituation(colPitcher), "Player15 a right-handed 12 on the mound");
  FGame.EditLineupCard(TSide::Home).EditTeamStats().Totals.Runs = 1;
  EXPECT_EQ(GetSituation(colScore), " Ahead by 1 run");
  FGame.EditLineupCard(TSide::Visitors).EditTeamStats().Totals.Runs = 3;
  EXPECT_EQ(GetSituation(colScore), " Behind by 2 runs");
}

TEST(VerbalRatings, HaveWordsForBands) {
  const struct {
    int Stolen, Caught;
    const char* Word;
  } cases[] = {{0, 9, "Bad"}, {50, 50, "Bad"}, {51, 49, "Poor"}, {62, 38, "Poor"}, {83, 17, "Good"}, {9, 0, "Excl"}};
  for (const auto& c : cases) {
    storage::TSeasonStats season;
    season.Batting.StolenBases = static_cast<std::uint16_t>(c.Stolen);
    season.Batting.CaughtStealing = static_cast<std::uint8_t>(c.Caught);
    const TReportEntityStatsPlayerVerbal row({.SeasonStats = &season}, {.Source = statistics::TStatSource::sdsDD});
    EXPECT_EQ(row.GetValue({statistics::TStatSource::sdsDD, aidruSBP}).GetText(), c.Word) << c.Stolen;
  }
  const storage::TPlayer player(storage::TPlayerId{1}, {.PitchingCodes = 0x60, .Speed = 15});
  const TReportEntityStatsPlayerVerbal row({.Player = &player}, {});
  EXPECT_EQ(row.GetValue({.Id = aidaSpeed}).GetText(), "Fast");
  EXPECT_EQ(row.GetValue({.Id = aidaVerbalSpeedSort}).GetText(), "4");
  EXPECT_EQ(row.GetValue({.Id = aidaStrikeouts}).GetText(), "Super");
  EXPECT_EQ(row.GetValue({.Id = aidaControl}).GetText(), "Avg");
  EXPECT_FALSE(row.GetValue({.Id = aidaHitandRun}).HasValue());  // none at all
}

TEST_F(DecisionReports, AnnounceThePitcher) {
  const auto getPitcher = [&] { return GetText(TReportWhosePitching(FGame, TSide::Home)).at(1); };
  EXPECT_EQ(getPitcher(), "   Player15 a right-handed, 12 Pitcher.  ");
  SetCondition(Pitcher(0), TCondition::Itchy);
  EXPECT_EQ(getPitcher(), "   Player15 a right-handed, approximately 12 and Itchy Pitcher.  ");
  EXPECT_EQ(getPitcher(), "   Player15 a right-handed, approximately 12 and Itchy Pitcher.  ");
  FGame.EditLineupCard(TSide::Home).SetTeam(nullptr, engine::MakeTeam());
  EXPECT_EQ(getPitcher(), "   Pitcher has not been announced.   ");
}

TEST(BallparkReport, TellsTheWindsOfTheYear) {
  const support::TTestHome home;
  home.Put("Data/Config Files/Yolt_YKZ.INI", "");
  home.Put("Data/Field Effects/FE-GENR.INI",
           "[COMMON]\nFirstYear=1990\nLastYear=1990\n"
           "[1990]\nWindStrength=average\nWindIN=1\nWindOUT=1\nWindNONE=1\nBallparkRating=-5\n");
  const storage::TBaseballProfile profile;
  storage::TFieldOptions park(profile, "FL-DGENR", false);
  const storage::RDate date = {.Day = 5, .Month = 4, .Year = 1990};

  const auto before = GetText(reports::tReportBBFieldProps(park, date, std::nullopt));
  EXPECT_THAT(before, Contains("   APRIL 5, 1990   "));
  EXPECT_THAT(before, Contains("Park factors are NOT VALID until the game begins."));
  EXPECT_THAT(before, Not(Contains(StartsWith("Wind Direction"))));
  EXPECT_THAT(before, Contains("Ballpark Rating = -5"));
  EXPECT_THAT(before, Contains("Wind Out = 33%"));

  EXPECT_THAT(GetText(reports::tReportBBFieldProps(park, date, storage::TWindDirection::Out)),
              Contains("Wind Direction = Out"));
  park.SetDomed(true);
  const auto domed = GetText(reports::tReportBBFieldProps(park, date, storage::TWindDirection::Out));
  EXPECT_THAT(domed, Contains("DOMED Stadium"));
  EXPECT_THAT(domed, Not(Contains(StartsWith("Wind"))));
}

}  // namespace
}  // namespace game
