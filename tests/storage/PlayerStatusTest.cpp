#include <gtest/gtest.h>

#include "storage/season/PlayerStatus.h"

namespace storage {

namespace {

TPlayer MakePitcher(std::uint8_t startingGrade, std::uint8_t reliefGrade) {
  return TPlayer(TPlayerId{1}, {.StartingGrade = startingGrade,
                                .StartingDurability = 3,
                                .ReliefGrade = reliefGrade,
                                .ReliefDurability = 2,
                                .PrimaryPosition = 1});
}

TPlayerStatus MakeStatus(TCondition condition, TPitchingGrades grades) {
  RConditionRecord record{.UsageRole = TUsageRole::Starter, .Condition = condition, .Grades = grades};
  record.Pitcher = {.Readiness = 20, .WorkingReadiness = 34, .CarriedReadiness = 20};
  return {.Condition = record};
}

}  // namespace

TEST(PitcherGrade, FollowsFromTheCardAndFromHowHeEnters) {
  const struct {
    const char* Case;
    std::uint8_t StartingGrade, ReliefGrade;
    bool InGame;
    int Grade, EnduranceClass;
  } cases[] = {
      {"a starter starts", 15, 0, false, 15, 3},      {"a starter comes in", 15, 0, true, 15, 3},
      {"a reliever comes in", 0, 10, true, 10, 6},    {"a reliever starts", 0, 10, false, 7, 4},
      {"who does both starts", 15, 10, false, 15, 3}, {"who does both comes in", 15, 10, true, 10, 6},
      {"a fielder comes in", 0, 0, true, 1, 7},
  };
  for (const auto& c : cases) {
    TPlayerStatus status;
    const auto pitcher =
        GetPitcherGradeAndFatigue(MakePitcher(c.StartingGrade, c.ReliefGrade), status, c.InGame, nullptr);
    const bool pitches = c.StartingGrade + c.ReliefGrade > 0;
    EXPECT_EQ(pitcher.Grade, c.Grade) << c.Case;
    EXPECT_EQ(pitcher.EnduranceClass, c.EnduranceClass) << c.Case;
    EXPECT_EQ(pitcher.EntryBoost, pitches && c.InGame) << c.Case;
    EXPECT_EQ(pitcher.CanRecover, pitches) << c.Case;
    EXPECT_EQ(pitcher.BattersLimit, std::numeric_limits<std::int32_t>::max()) << c.Case;
  }
}

TEST(PitcherGrade, OfAnItchyPitcherIsDrawnAndKeptInHisCondition) {
  const TPlayer pitcher = MakePitcher(15, 0);
  TPlayerStatus status = MakeStatus(TCondition::Itchy, TPitchingGrades::Starting);
  EXPECT_EQ(GetPitcherGradeAndFatigue(pitcher, status, false, nullptr).Grade, 15);

  platform::TRandom random(12345);  // draws 3 of 10: -2
  const auto grade = GetPitcherGradeAndFatigue(pitcher, status, false, &random);
  EXPECT_EQ(grade.Grade, 13);
  EXPECT_EQ(grade.BattersLimit, 34);
  EXPECT_EQ(status.Condition->Pitcher.StartingGrade, -2);
}

TEST(PitcherGrade, OfAFielderKnowsNoLimitOfBatters) {
  TPlayerStatus status;
  status.Condition = RConditionRecord{.UsageRole = TUsageRole::Regular};
  status.Condition->Fielder.PlayingTime = 100;
  EXPECT_GT(GetPitcherGradeAndFatigue(MakePitcher(4, 0), status, true, nullptr).BattersLimit, 1000);
}

TEST(Condition, ChangesACardOnce) {
  TPlayer player = MakePitcher(15, 0);
  TPlayerStatus source = MakeStatus(TCondition::Tired, TPitchingGrades::Starting);
  source.Condition->Restriction = TRestriction::Injured;
  source.Condition->Pitcher.StartingGrade = -20;

  TPlayerStatus status;
  ApplyAIMStatusToPlayer(status, player, source, false);
  EXPECT_EQ(status.Role, TRole::Restricted);
  EXPECT_EQ(player.GetRecord().StartingGrade, 1);
  EXPECT_THROW(ApplyAIMStatusToPlayer(status, player, source, false), std::logic_error);
}

}  // namespace storage
