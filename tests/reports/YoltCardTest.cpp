#include <gtest/gtest.h>

#include "reports/YoltCard.h"
#include "storage/teams/Player.h"

namespace reports {
namespace {

storage::RPlayerRecord MakeCard(int position, int rating) {
  storage::RPlayerRecord card;
  card.PrimaryPosition = static_cast<std::uint8_t>(position);
  card.FieldingRatings[static_cast<std::size_t>(position - 1)] = static_cast<std::uint8_t>(rating);
  card.Speed = 10;
  return card;
}

std::string GetLine(const storage::RPlayerRecord& card) {
  return GetFieldingLine(storage::TPlayer(storage::TPlayerId{1}, card));
}

TEST(FieldingLine, TellsPositionsAndRatings) {
  storage::RPlayerRecord shortstop = MakeCard(6, 8);
  shortstop.Speed = 16;
  EXPECT_EQ(GetLine(shortstop), "(F)Shortstop(8)");
  shortstop.Speed = 6;
  shortstop.FieldingRatings[3] = 7;
  EXPECT_EQ(GetLine(shortstop), "(S)Shortstop(8)(2B-7)");
  shortstop.FieldingRatings[4] = 4;
  shortstop.FieldingRatings[6] = 2;
  EXPECT_EQ(GetLine(shortstop), "(S)(SS-8)(2B-7)(3B-4)(OF-2)");
}

TEST(FieldingLine, TellsPitchersGradesAndLetters) {
  const struct {
    int Starting, Relief, Codes;
    const char* Text;
  } cases[] = {
      {8, 0, 0, "Grade 8 Pitcher(2)"},
      {8, 8, 0x40, "Grade 8 Pitcher(2)(X)"},
      {0, 6, 0x60 | 0x10, "Grade 6* Pitcher(2)(XY)(Z)"},
      {8, 6, 0x20 | 0x80, "Grade 8(6*) Pitcher(2)(Y)(W)"},
  };
  for (const auto& c : cases) {
    storage::RPlayerRecord pitcher = MakeCard(1, 2);
    pitcher.StartingGrade = static_cast<std::uint8_t>(c.Starting);
    pitcher.ReliefGrade = static_cast<std::uint8_t>(c.Relief);
    pitcher.PitchingCodes = static_cast<std::uint8_t>(c.Codes);
    EXPECT_EQ(GetLine(pitcher), c.Text);
  }
  storage::RPlayerRecord outfielder = MakeCard(7, 3);
  outfielder.ReliefGrade = 4;
  outfielder.FieldingRatings[0] = 1;
  EXPECT_EQ(GetLine(outfielder), "Outfielder(3)(4* P-1)");
}

TEST(YoltCard, HasTheResultsOfTwoDiceInThreeColumns) {
  storage::RPlayerRecord record = MakeCard(1, 2);
  record.StartingGrade = 8;
  record.StartingDurability = 5;
  record.ReliefGrade = 6;
  record.ReliefDurability = 2;
  for (std::uint8_t i = 0; i < 36; ++i) record.CardResults[i] = i;
  const RYoltCard card(storage::TPlayer(storage::TPlayerId{1}, record));
  const struct {
    std::size_t Line, Column;
    int Dice, Result;
  } cases[] = {{0, 0, 11, 0}, {0, 1, 31, 12}, {0, 2, 51, 24}, {6, 0, 21, 6}, {6, 2, 61, 30}, {11, 2, 66, 35}};
  for (const auto& c : cases) {
    EXPECT_EQ(card.Results[c.Line][c.Column].Dice, c.Dice);
    EXPECT_EQ(card.Results[c.Line][c.Column].Result, c.Result) << c.Dice;
  }
  EXPECT_FALSE(card.HasSecondColumn);
  EXPECT_EQ(card.Durability, "Dur: Q5  Q2*");
}

}  // namespace
}  // namespace reports
