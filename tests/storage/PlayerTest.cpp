#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "storage/teams/Player.h"

namespace storage {

TPlayer MakePlayer(const RPlayerRecord& record) {
  return TPlayer(TPlayerId{1}, record);
}

TEST(Player, FieldsAwayFromHisPositionsByWhatHeCanDoAtHisOwn) {
  const auto infielder = [](std::uint8_t position, std::uint8_t rating) {
    RPlayerRecord record{.PrimaryPosition = position};
    record.FieldingRatings[position - 1u] = rating;
    return record;
  };
  const RPlayerRecord shortstop = infielder(6, 9), secondBaseman = infielder(4, 5), outfielder = infielder(7, 2);
  const struct {
    const char* Case;
    RPlayerRecord Record;
    TPosition Position;
    int Rating;
  } cases[] = {
      {"his own", shortstop, TPosition::Shortstop, 9},
      {"a good shortstop at second", shortstop, TPosition::SecondBase, 7},
      {"a good shortstop at third", shortstop, TPosition::ThirdBase, 4},
      {"a good shortstop at first", shortstop, TPosition::FirstBase, 2},
      {"a weak second baseman at third", secondBaseman, TPosition::ThirdBase, 3},
      {"an outfielder in right", outfielder, TPosition::RightField, 2},
      {"an outfielder at shortstop", outfielder, TPosition::Shortstop, 6},
      {"anybody who only bats", outfielder, TPosition::DesignatedHitter, 0},
      {"a shortstop whose rating can't be", infielder(6, 3), TPosition::SecondBase, 5},
  };
  for (const auto& c : cases) EXPECT_EQ(MakePlayer(c.Record).GetFieldingRating(c.Position), c.Rating) << c.Case;

  EXPECT_EQ(MakePlayer(shortstop).GetFieldingError(), "");
  EXPECT_THAT(MakePlayer(infielder(6, 3)).GetFieldingError(), testing::StartsWith("Fielding rating error for : "));
  EXPECT_THROW(MakePlayer(shortstop).GetFieldingRating(TPosition::None), std::out_of_range);
}

TEST(Player, ShowsHisCodeLettersInTheirPlaces) {
  constexpr int Z = 0x10, Y = 0x20, X = 0x40, W = 0x80;
  const struct {
    int Codes;
    const char* Letters;
  } cases[] = {{0, "     "}, {X, "  X  "}, {X | Y, " XY  "}, {W, "   W"}, {W | Z, "   Z"}, {Y | W, "  YW"}};
  for (const auto& c : cases) {
    const TPlayer player = MakePlayer({.PitchingCodes = static_cast<std::uint8_t>(c.Codes)});
    EXPECT_EQ(player.GetCodeLetters(), c.Letters) << c.Codes;
  }
}

TEST(Player, BelongsToTheGroupOfHisPositionAndGrades) {
  const struct {
    const char* Case;
    RPlayerRecord Record;
    int Group;
    unsigned Mask;
    TPitchingGrades Role;
  } cases[] = {
      {"starter", {.StartingGrade = 9, .PrimaryPosition = 1}, 1, 0x002, TPitchingGrades::Starting},
      {"reliever", {.ReliefGrade = 9, .PrimaryPosition = 1}, 8, 0x100, TPitchingGrades::Relief},
      {"both", {.StartingGrade = 1, .ReliefGrade = 1, .PrimaryPosition = 1}, 1, 0x102, TPitchingGrades::Both},
      {"reliever by an older number", {.ReliefGrade = 9, .PrimaryPosition = 8}, 8, 0x100, TPitchingGrades::Relief},
      {"catcher who pitched", {.ReliefGrade = 1, .PrimaryPosition = 2}, 2, 0x100, TPitchingGrades::None},
      {"marked catcher", {.PrimaryPosition = 0x82}, 2, 0, TPitchingGrades::None},
      {"outfielder and first baseman",
       {.PrimaryPosition = 7, .FieldingRatings = {0, 0, 3, 0, 0, 0, 2}},
       7,
       0x088,
       TPitchingGrades::None},
  };
  for (const auto& c : cases) {
    const TPlayer player = MakePlayer(c.Record);
    EXPECT_EQ(player.GetPositionGroup(), c.Group) << c.Case;
    EXPECT_EQ(player.GetPositionMask(), c.Mask) << c.Case;
    EXPECT_EQ(player.GetPitchingRole(), c.Role) << c.Case;
  }
}

TEST(Player, WithBothGradesIsWhatHeWasMoreOften) {
  for (const std::uint8_t starts : {10, 11}) {
    auto season = std::make_shared<TSeasonStats>();
    season->Pitching = {.GamesStarted = starts, .Games = 20};
    const RPlayerRecord record{.StartingGrade = 5, .ReliefGrade = 5, .PrimaryPosition = 1};
    EXPECT_EQ(TPlayer(TPlayerId{1}, record, season).GetSeasonPositionGroup(), starts > 10 ? 1 : 8);
  }
}

TEST(Player, HasOnlyRatingsThatACardCanHave) {
  const TPlayer player =
      MakePlayer({.ReliefGrade = 5, .ReliefDurability = 9, .PassedBallRating = 200, .ThrowingRating = -9});
  EXPECT_EQ(player.GetRecord().ReliefDurability, 3);
  EXPECT_EQ(player.GetRecord().PassedBallRating, 3);
  EXPECT_EQ(player.GetRecord().ThrowingRating, -4);
}

TEST(SeasonStats, CountsUnknownFiguresAsNone) {
  TSeasonStats season;
  season.Batting = {.AtBats = 500, .Hits = 150, .Walks = 50, .StolenBases = 10, .Doubles = 30, .Triples = 5};
  season.Batting.HomeRuns = 20;
  EXPECT_DOUBLE_EQ(season.BattingAverage(), 0.3);
  EXPECT_DOUBLE_EQ(season.OnBasePercentage(), 200.0 / 550);
  EXPECT_EQ(season.TotalBases(), 250);
  EXPECT_DOUBLE_EQ(season.SecondaryAverage(), 160.0 / 500);
  EXPECT_DOUBLE_EQ(season.RunsCreated(), 200 * (250 + 0.26 * 50 + 0.52 * 10) / 550);
  EXPECT_DOUBLE_EQ(season.RunsCreatedPerGame(), season.RunsCreated() * 27 / 350);
  EXPECT_DOUBLE_EQ(season.TotalAverage(), 310.0 / 350);
  season.Extra.SacrificeFlies = 10;
  EXPECT_DOUBLE_EQ(season.OnBasePercentage(), 200.0 / 560);
}

TEST(SeasonStats, OfAPitcherWithoutAnOutStandLast) {
  TSeasonStats season;
  EXPECT_EQ(season.EarnedRunAverage(), 1000);
  EXPECT_EQ(season.WalksPerNine(), 1000);
  EXPECT_EQ(season.StrikeoutsPerNine(), 0);
  season.Pitching = {.Outs = 54, .EarnedRuns = 4, .Strikeouts = 18};
  EXPECT_DOUBLE_EQ(season.EarnedRunAverage(), 2);
  EXPECT_DOUBLE_EQ(season.StrikeoutsPerNine(), 9);
}

}  // namespace storage
