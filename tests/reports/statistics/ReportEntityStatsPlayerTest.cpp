#include <gtest/gtest.h>

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/GameStats.h"
#include "storage/season/PlayerStatus.h"
#include "storage/teams/Player.h"

namespace statistics {

using enum TStatId;
using enum TStatSource;
using storage::TGameFlag;
using storage::TPosition;

namespace {

// A shortstop who also plays second base.
storage::RPlayerRecord MakeShortstop() {
  storage::RPlayerRecord card;
  card.LastName = "Smith";
  card.FirstName = "John";
  card.PrimaryPosition = 6;
  card.FieldingRatings = {0, 0, 0, 7, 0, 8, 0};
  card.Arm = 33;
  card.Speed = 12;
  card.PlatoonType = 1;
  card.PlatoonRating = 4;
  card.StealAllowance = 7;
  card.StealSuccess = 5;
  card.CardResults.fill(24);
  return card;
}

storage::RPlayerRecord MakePitcher(int starting, int relief) {
  storage::RPlayerRecord card;
  card.LastName = "Brown";
  card.FirstName = "Al";
  card.PrimaryPosition = 1;
  card.FieldingRatings[0] = 2;
  card.StartingGrade = static_cast<std::uint8_t>(starting);
  card.ReliefGrade = static_cast<std::uint8_t>(relief);
  card.PitchingCodes = 0x80 | 0x40 | 0x08;
  return card;
}

std::string Text(const TReportEntity& row, TStatId id, int param = 0, TStatSource source = sdsYolt) {
  return std::string(row.GetValue({source, id, param}).GetText());
}

}  // namespace

TEST(PlayerRow, AnswersFromTheSeasonOfTheCard) {
  const storage::TPlayer player(storage::TPlayerId{1}, MakeShortstop());
  storage::TSeasonStats season;
  season.Batting.AtBats = 500;
  season.Batting.Hits = 150;
  season.Batting.Putouts = 250;
  season.Extra.Positions[3].Putouts = 40;
  season.Extra.IntentionalWalks = -1;
  const TReportEntityStatsPlayer row({.Player = &player, .SeasonStats = &season}, {});

  EXPECT_EQ(row.GetNumber({sdsDD, aidbAVG}).Value, 0.3);
  EXPECT_EQ(row.GetNumber({sdsDD, aidfPO}).Value, 250);
  EXPECT_EQ(row.GetNumber({sdsDD, aidfPO, 4}).Value, 40);
  EXPECT_EQ(row.GetNumber({sdsDD, aidfPO, 200}).Status, TValueStatus::None);
  for (const TStatId notRecorded : {aidbIBB, aidbGS, aidpBF}) {
    EXPECT_EQ(row.GetNumber({sdsDD, notRecorded}).Status, TValueStatus::Partial) << GetStatistic(notRecorded).Name;
    EXPECT_EQ(row.GetNumber({sdsDD, notRecorded}).Value, 0) << GetStatistic(notRecorded).Name;
  }
  // Not a catcher, not a starter's figure, not this source, not this league.
  EXPECT_EQ(row.GetNumber({sdsDD, aidfPB}).Status, TValueStatus::None);
  EXPECT_EQ(row.GetNumber({sdsDD, aidspW}).Status, TValueStatus::None);
  EXPECT_EQ(row.GetNumber({sdsGM, aidbAB}).Status, TValueStatus::None);
  EXPECT_EQ(row.GetNumber({sdsQD, aidbAB}).Status, TValueStatus::None);
  EXPECT_THROW(row.GetNumber({sdsDD, aidtsrLOBpG}), std::logic_error);
}

TEST(PlayerRow, AnswersFromTheGame) {
  const storage::TPlayer player(storage::TPlayerId{1}, MakeShortstop());
  storage::TPlayerStats game;
  storage::RPlayerGameRecord& line = game.Now.Record;
  line.Set(TGameFlag::PinchHitter);
  line.SlotAtEntry = 7;
  line.AtBats = 3;
  line.Hits = {0, 1, 0, 1};
  line.PassedBalls = 1;
  const TReportEntityStatsPlayer row({.Player = &player, .GameStats = &game}, {.Source = sdsGM}, TRowName::LastInitial,
                                     TLineName::Indented);

  EXPECT_EQ(row.GetNumber({sdsGM, aidbTB}).Value, 6);
  EXPECT_EQ(row.GetNumber({sdsGM, aidbG}).Value, 1);
  EXPECT_EQ(row.GetNumber({sdsGM, aidpG}).Status, TValueStatus::None);
  EXPECT_EQ(row.GetNumber({sdsGM, aidfPB}).Status, TValueStatus::None);
  EXPECT_EQ(Text(row, colPosition, 0, sdsGM), "PH");
  EXPECT_EQ(Text(row, aidIdentity), "Smith, J.");

  line.Position = TPosition::Catcher;
  EXPECT_EQ(row.GetNumber({sdsGM, aidfPB}).Value, 1);
  EXPECT_EQ(Text(row, colLineName, 0, sdsGM), "  J. Smith, ph-c");
}

TEST(PlayerRow, TellsWhatAPitcherMadeOfTheGame) {
  const storage::TPlayer player(storage::TPlayerId{2}, MakePitcher(12, 0));
  storage::TPlayerStats game;
  storage::RPlayerGameRecord& line = game.Now.Record;
  game.Now.PitchingEntry = 0;
  line.Set(TGameFlag::Started);
  line.Set(TGameFlag::Win);
  line.Position = TPosition::Pitcher;
  line.OutsPitched = 18;
  line.StrikeoutsPitched = 5;
  line.WalksAllowed = 2;
  line.IntentionalWalksAllowed = 1;
  line.HitsAllowed = {3, 1, 0, 0};
  line.RunsAllowed = line.EarnedRuns = 2;
  const TReportEntityStatsPlayer row({.Player = &player, .GameStats = &game}, {}, TRowName::None,
                                     TLineName::WithDecision);

  EXPECT_EQ(row.GetNumber({sdsGM, aidgsrGameScore}).Value, 59);
  EXPECT_EQ(row.GetNumber({sdsGM, aidpER9}).Value, 3);
  EXPECT_EQ(Text(row, aidpWiLo, 0, sdsGM), " 1- 0");
  EXPECT_EQ(Text(row, colLineName, 0, sdsGM), "A. Brown,  W");
}

TEST(PlayerRow, ShowsTheRatingsOfACard) {
  const storage::TPlayer shortstop(storage::TPlayerId{1}, MakeShortstop());
  const storage::TPlayer starter(storage::TPlayerId{2}, MakePitcher(12, 5)),
      reliever(storage::TPlayerId{3}, MakePitcher(0, 10));
  storage::RPlayerRecord catcherCard;
  catcherCard.PrimaryPosition = 2;
  catcherCard.FieldingRatings[1] = 8;
  catcherCard.ThrowingRating = -2;
  catcherCard.Bats = static_cast<storage::THand>(9);  // from a damaged file
  const storage::TPlayer catcher(storage::TPlayerId{4}, catcherCard);

  const struct {
    const storage::TPlayer& Player;
    TStatId Id;
    int Param;
    const char* Text;
  } cases[] = {
      {shortstop, aidaPrimePosition, 0, "SS+"},
      {shortstop, aidaPrimePosandRating, 0, "SS8"},
      {shortstop, aidaSecPosandRatings, 0, "2B7"},
      {shortstop, aidaFullSteal, 0, "R05"},
      {shortstop, aidaFullPlatoon, 0, "PL4"},
      {shortstop, aidaPositionRatingText, 4, "7"},
      {shortstop, aidaPositionRatingText, 99, "-"},
      {shortstop, aidaPrimePositionFlag, 6, "*"},
      {starter, aidaBothPitGrades, 0, "12/5"},
      {reliever, aidaBothPitGrades, 0, "10"},
      {starter, aidaFullCOntrol, 0, "XW"},
      {starter, aidaHomeRuns, 0, "H"},
      {catcher, aidaPrimePosandRating, 0, "C8 -2"},
      {catcher, aidaCatcherFldandThr, 0, "8 -2"},
      {catcher, aidaBats, 0, ""},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Text(TReportEntityStatsPlayer({.Player = &c.Player}, {}), c.Id, c.Param), c.Text)
        << GetStatistic(c.Id).Name;
  }

  const auto number = [](const storage::TPlayer& player, TStatId id, int position = 0) {
    const RNumber rating =
        TReportEntityStatsPlayer({.Player = &player}, {.Position = position}).GetNumber({sdsYolt, id});
    return rating.HasValue() ? rating.Value : -1;
  };
  EXPECT_EQ(number(starter, aidaPitGradeSort), 1205);
  EXPECT_EQ(number(reliever, aidaPitGradeSort), 1000);
  EXPECT_EQ(number(reliever, aidaSRGradeSort), 10);
  EXPECT_EQ(number(starter, aidaArm), -1);
  EXPECT_EQ(number(shortstop, aidaIFArms, 6), 33);
  EXPECT_EQ(number(shortstop, aidaIFArms, 8), -1);
  EXPECT_EQ(number(shortstop, aidaGIDPAbility), 36);
}

TEST(PlayerRow, ShowsHisConditionForTheGame) {
  const storage::TPlayer reliever(storage::TPlayerId{3}, MakePitcher(0, 9));
  storage::TPlayerStatus status;
  status.Condition.emplace();
  status.Condition->UsageRole = storage::TUsageRole::Closer;
  status.Condition->Condition = storage::TCondition::Tired;
  status.Condition->DaysOfRest = 32767;
  status.Condition->ShareLeft = 856;
  status.Condition->Grades = storage::TPitchingGrades::Relief;
  status.Condition->Pitcher.ReliefGrade = 1;
  const TReportEntityStatsPlayer row({.Player = &reliever, .PlayerStatus = &status}, {});

  EXPECT_EQ(Text(row, colRole), "Stopper");
  EXPECT_EQ(Text(row, colFatigueCode), "T");
  EXPECT_EQ(Text(row, colDaysOfRest), "-");
  EXPECT_EQ(Text(row, colRemainingUsePercent), "86%");
  EXPECT_EQ(Text(row, colUseToDate), "");
  EXPECT_EQ(row.GetNumber({sdsNONE, colAdjustedStartingGrade}).Value, 7);
  EXPECT_EQ(row.GetNumber({sdsNONE, colAdjustedReliefGrade}).Value, 10);
  EXPECT_EQ(row.GetNumber({sdsNONE, colPlayRating}).Status, TValueStatus::None);
}

}  // namespace statistics
