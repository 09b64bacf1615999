#include <gtest/gtest.h>

#include "storage/season/InjuryRecord.h"

namespace storage {

namespace {

std::shared_ptr<const TSeasonStats> MakeSeason(const RBattingRecord& batting, const RPitchingRecord& pitching = {}) {
  auto season = std::make_shared<TSeasonStats>();
  season->Batting = batting;
  season->Pitching = pitching;
  return season;
}

TPlayer MakePitcher(std::uint8_t startingGrade, std::uint8_t reliefGrade, const RPitchingRecord& season) {
  const RPlayerRecord card{.StartingGrade = startingGrade, .ReliefGrade = reliefGrade, .PrimaryPosition = 1};
  return TPlayer(TPlayerId{7}, card, MakeSeason({.PitchingRecord = 1}, season));
}

const RSeasonSettings Settings{.InjuryRules = TInjuryRules::AllInjuries, .EnforceBattersFaced = true};

}  // namespace

TEST(InjuryRecord, TellsPitchersApartByTheirSeason) {
  const struct {
    const char* Case;
    std::uint8_t StartingGrade, ReliefGrade;
    RPitchingRecord Season;
    TUsageRole Role;
  } cases[] = {
      {"30 starts", 12, 0, {.Outs = 600, .GamesStarted = 30, .Games = 32}, TUsageRole::Ace},
      {"15 starts", 12, 0, {.Outs = 300, .GamesStarted = 15, .Games = 16}, TUsageRole::Starter},
      {"closes", 0, 9, {.Outs = 70, .Losses = 5, .Saves = 20, .Games = 60}, TUsageRole::Closer},
      {"few decisions", 0, 9, {.Outs = 70, .Losses = 5, .Games = 60}, TUsageRole::Reliever},
      {"long outings", 0, 9, {.Outs = 300, .Games = 60}, TUsageRole::LongReliever},
      {"starts now and then", 8, 9, {.Outs = 300, .GamesStarted = 15, .Games = 50}, TUsageRole::LongReliever},
  };
  for (const auto& c : cases) {
    const auto status = APMInitRecord(MakePitcher(c.StartingGrade, c.ReliefGrade, c.Season), Settings);
    EXPECT_EQ(status.UsageRole, c.Role) << c.Case;
  }
}

TEST(InjuryRecord, AllowsAPitcherTheWorkOfHisSeasonAndALittleMore) {
  const RPitchingRecord season{.Outs = 600, .Hits = 190, .Walks = 50, .GamesStarted = 30, .Games = 30, .HitBatsmen = 5};
  const auto status = APMInitRecord(MakePitcher(12, 0, season), Settings);
  EXPECT_EQ(status.Allowance, 845 + 84);  // 84.5 goes to the even neighbor
  EXPECT_EQ(status.BattersLimit, 39);
}

TEST(InjuryRecord, TellsPositionPlayersApartByTheirSeason) {
  const struct {
    const char* Case;
    std::uint8_t PlatoonRating;
    std::array<std::uint8_t, 7> Fielding;
    RBattingRecord Season;
    TUsageRole Role;
    int PlayingTime, ExpectedUsage;
  } cases[] = {
      {"150 games",
       0,
       {0, 0, 3},
       {.Games = 150, .AtBats = 560, .Hits = 170, .Walks = 60},
       TUsageRole::Regular,
       100,
       908},
      {"hurt at midseason", 0, {0, 0, 3}, {.Games = 81, .AtBats = 300, .Hits = 90}, TUsageRole::Regular, 50, 879},
      {"everywhere", 0, {0, 0, 2, 6, 4, 7}, {.Games = 60, .AtBats = 120, .Hits = 40}, TUsageRole::Utility, 100, 198},
      {"platoons", 3, {0, 0, 0, 0, 0, 0, 2}, {.Games = 90, .AtBats = 200, .Hits = 70}, TUsageRole::Platoon, 100, 330},
      {"hits too little", 0, {0, 5}, {.Games = 20, .AtBats = 30, .Hits = 3}, TUsageRole::Reserve, 100, 930},
  };
  for (const auto& c : cases) {
    const RPlayerRecord card{.PrimaryPosition = 7, .FieldingRatings = c.Fielding, .PlatoonRating = c.PlatoonRating};
    const auto status = APMInitRecord(TPlayer(TPlayerId{7}, card, MakeSeason(c.Season)), Settings);
    EXPECT_EQ(status.UsageRole, c.Role) << c.Case;
    EXPECT_EQ(status.PlayingTime, c.PlayingTime) << c.Case;
    EXPECT_EQ(status.ExpectedUsage, c.ExpectedUsage) << c.Case;
  }
}

TEST(InjuryRecord, GivesAPitcherBackHisArmDayByDay) {
  const TPlayer starter = MakePitcher(12, 0, {.Outs = 600, .GamesStarted = 30, .Games = 32});
  const TPlayer reliever = MakePitcher(0, 9, {.Outs = 70, .Saves = 30, .Games = 60});
  const struct {
    const char* Case;
    const TPlayer& Player;
    int LastGameDay, Readiness, AllowanceUsed;
    TCondition Condition;
    int NowReady, GradeLost;
  } cases[] = {
      {"starter who hasn't pitched", starter, TPlayerAPMStatus::NoDay, 0, 0, TCondition::Rested, 39, 0},
      {"starter after one day", starter, 38, 5, 0, TCondition::WornOut, 16, -11},
      {"starter after two days", starter, 37, 5, 0, TCondition::Tired, 27, -5},
      {"starter after four days", starter, 35, -5, 0, TCondition::Rested, 39, 0},
      {"reliever the next day", reliever, 39, 2, 0, TCondition::Ready, 2, 0},
      {"reliever who was overused", reliever, 39, -3, 0, TCondition::Tired, -3, -5},
      {"reliever whose season's work is done", reliever, 20, 9, 1000000, TCondition::WornOut, -6, -5},
  };
  for (const auto& c : cases) {
    auto status = APMInitRecord(c.Player, Settings);
    status.LastGameDay = static_cast<std::int16_t>(c.LastGameDay);
    if (c.LastGameDay >= 0) status.Readiness = static_cast<std::int8_t>(c.Readiness);
    status.AllowanceUsed = c.AllowanceUsed;
    const auto condition =
        APMBuildGameStatus(status, c.Player, {.Day = 40, .TeamGames = 40, .SeasonGames = 162}, Settings);
    EXPECT_EQ(condition.Condition, c.Condition) << c.Case;
    EXPECT_EQ(condition.Pitcher.Readiness, c.NowReady) << c.Case;
    EXPECT_EQ(condition.Pitcher.ReliefGrade, c.GradeLost) << c.Case;
  }
}

TEST(InjuryRecord, WearsOutWhoPlaysMoreThanExpected) {
  const TPlayer catcher(TPlayerId{3},
                        {.Arm = 30, .ThrowingRating = -1, .PrimaryPosition = 2, .FieldingRatings = {0, 7}, .Speed = 6});
  const struct {
    int Games;
    TCondition Condition;
    int Throwing, Fielding;
  } cases[] = {
      {50, TCondition::Ready, 0, 0},
      {52, TCondition::Tired, -2, 0},
      {70, TCondition::WornOut, -3, -1},
  };
  for (const auto& c : cases) {
    TPlayerAPMStatus status;
    status.UsageRole = TUsageRole::Regular;
    status.PlayingTime = 100;
    status.ExpectedUsage = 500;
    status.GamesPlayed = static_cast<std::int16_t>(c.Games);
    status.PlateAppearances = 5 * c.Games;
    const auto condition =
        APMBuildGameStatus(status, catcher, {.Day = 110, .TeamGames = 100, .SeasonGames = 162}, Settings);
    EXPECT_EQ(condition.Condition, c.Condition) << c.Games;
    EXPECT_EQ(condition.Throwing, c.Throwing) << c.Games;
    EXPECT_EQ(condition.Fielding[1], c.Fielding) << c.Games;
  }
}

TEST(InjuryRecord, EndsARestrictionOnItsLastDay) {
  const TPlayer player = MakePitcher(12, 0, {});
  for (const int day : {46, 47}) {
    TPlayerAPMStatus status;
    status.Restriction = TRestriction::Injured;
    status.RestrictionEnd = 47;
    const auto condition = APMBuildGameStatus(status, player, {.Day = day}, Settings);
    EXPECT_EQ(condition.Restriction, day < 47 ? TRestriction::Injured : TRestriction::None);
    EXPECT_EQ(condition.RestrictionDays, day < 47 ? 1 : -1);
  }
}

TEST(InjuryRecord, SurvivesNumbersThatADamagedFileHolds) {
  std::array<std::uint8_t, TPlayerAPMStatus::Size> bytes;
  std::array<std::uint8_t, RSeasonSettings::Size> rules;
  std::array<std::uint8_t, RPlayerRecord::Size> card;
  for (const std::uint8_t value : {0, 1, 7, 128, 255}) {
    bytes.fill(value);
    rules.fill(value);
    card.fill(value);
    auto status = ReadRecord<TPlayerAPMStatus>(bytes);
    const TPlayer player(TPlayerId{1}, ReadRecord<RPlayerRecord>(card), MakeSeason({}));
    const auto settings = ReadRecord<RSeasonSettings>(rules);
    APMInitRecord(player, settings);
    APMBuildGameStatus(status, player, {.Day = value, .TeamGames = value, .SeasonGames = value}, settings);
  }
}

}  // namespace storage
