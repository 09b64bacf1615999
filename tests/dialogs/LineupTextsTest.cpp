#include <gtest/gtest.h>

#include "dialogs/lineups/LineupTexts.h"
#include "engine/game/LineupCard.h"
#include "storage/teams/Lineup.h"

namespace dialogs {
namespace {

using namespace storage;

// The texts in one line, each behind its column's number.
std::string Join(const TLineTexts& texts) {
  std::string line;
  for (const RLineText& text : texts) line += std::to_string(text.Column) + text.Text + ' ';
  return line;
}

TPlayer MakePitcher(int startingGrade, int reliefGrade) {
  RPlayerRecord card{.LastName = "Coyle", .FirstName = "Emil", .PrimaryPosition = 1};
  card.StartingGrade = static_cast<std::uint8_t>(startingGrade);
  card.ReliefGrade = static_cast<std::uint8_t>(reliefGrade);
  card.PitchingCodes = 0x10 | 0x40;
  return {TPlayerId{1}, card};
}

TEST(LineupTexts, TellAPlayersStatusInPlaceOfHisRatings) {
  const TLineTexts ratings = {{2, "ratings", {}}};
  const RRosterDisplay status = {.DisplayAIM = true, .DisplayStatus = true},
                       words = {.DisplayAIM = true, .DisplayStatus = true, .DisplayAIMExtended = true};
  const RConditionRecord tired{.Condition = TCondition::Tired};
  const RConditionRecord onList{.Restriction = TRestriction::TenDayList, .RestrictionDays = 12};
  const RConditionRecord personal{.Restriction = TRestriction::Personal, .RestrictionDays = 2};
  const struct {
    TPlayerStatus Status;
    RRosterDisplay Display;
    const char* Line;
  } cases[] = {
      {{.Role = TRole::Bench}, status, "1Coyle 2ratings "},
      {{.Role = TRole::Bench, .Condition = tired}, status, "0T 1Coyle 2ratings "},
      {{.Role = TRole::Bench, .Condition = tired}, words, "0T 1Coyle 2Tired "},
      {{.Role = TRole::Bench}, words, "1Coyle 2(Unknown) "},
      {{.Role = TRole::TakenOut}, words, "1Coyle 2OUT "},
      {{.Role = TRole::Ejected}, status, "1Coyle 2EJECTED "},
      {{.Role = TRole::Injured, .Value = 4}, status, "1Coyle 2INJURED(4) "},
      {{.Role = TRole::Injured}, status, "1Coyle 2INJURED "},
      {{.Role = TRole::HeldOut}, status, "1Coyle 2BENCHED "},
      {{.Role = TRole::HeldOut}, {}, "1Coyle 2ratings "},
      {{.Role = TRole::Restricted, .Condition = onList}, status, "0U 1Coyle 210DAYDL(12) "},
      {{.Role = TRole::Restricted, .Condition = personal}, status, "0U 1Coyle 2 "},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Join(GetRosterTexts(MakePitcher(9, 0), &c.Status, c.Display, ratings)), c.Line);
  }
  EXPECT_EQ(Join(GetRosterTexts(MakePitcher(9, 0), nullptr, status, ratings)), "1Coyle 2ratings ");
}

TEST(LineupTexts, TellAPitchersGrades) {
  EXPECT_EQ(Join(GetPitcherRatings(MakePitcher(9, 8))), "2R 39/8 4* 5XZ ");
  EXPECT_EQ(Join(GetPitcherRatings(MakePitcher(0, 8))), "2R 38 4* 5XZ ");
  EXPECT_EQ(Join(GetPitcherRatings(MakePitcher(9, 0))), "2R 39 5XZ ");
}

TEST(LineupTexts, MarkBattersWhoCantPlayWhereTheyStand) {
  RPlayerRecord card{
      .LastName = "Lomax", .FirstName = "Cole", .PrimaryPosition = 6, .FieldingRatings = {0, 0, 6, 0, 0, 9}};
  engine::TLineupCard lineup;
  lineup.SetTeam(nullptr, {TPlayer(TPlayerId{1}, card)});
  const auto getLine = [&lineup](TPosition position) {
    lineup.AssignSlot(1, TRosterIndex{0}, position);
    return GetBattingTexts(lineup, 1, "ON 1st");
  };
  EXPECT_EQ(Join(getLine(TPosition::Shortstop)), "01. 2Lomax, Cole 3SS 4R 59 69 7ON 1st ");
  EXPECT_EQ(Join(getLine(TPosition::None)), "01. 1* 2Lomax, Cole 4R 7ON 1st ");
  EXPECT_EQ(getLine(TPosition::Shortstop)[2].Color, std::nullopt);
  EXPECT_EQ(getLine(TPosition::FirstBase)[2].Color, TLineupColor::OtherPosition);
  EXPECT_EQ(getLine(TPosition::RightField)[2].Color, TLineupColor::OutOfPosition);
  EXPECT_EQ(Join(getLine(TPosition::RightField)), "01. 2Lomax, Cole 3RF 4R 61 7ON 1st ");  // no infielder

  lineup.SetPlayerStatus(TRosterIndex{0}, TRole::Injured, 3, 1, TPosition::RightField);
  EXPECT_EQ(Join(GetBattingTexts(lineup, 1, "")), "01. 1* 2Lomax, Cole 3(RF) 4R 61 ");
  EXPECT_EQ(Join(GetBattingTexts(lineup, 10, "")), "0P. 2 ");
}

TEST(LineupTexts, DescribeSavedLineups) {
  engine::TLineupCard card;
  card.SetTeam(nullptr, {MakePitcher(9, 0)});
  TLineup named("vs. left-handers"), pitcher;
  for (TLineup* lineup : {&named, &pitcher}) lineup->SetSlot(10, TPlayerId{1}, TPosition::Pitcher);
  named.AddListed(TPlayerId{7});
  EXPECT_EQ(GetLineupTexts(named, &card).Name, "vs. left-handers");
  EXPECT_EQ(GetLineupTexts(named, &card).Description, "Coyle(R), DH, 1 Benched, Incomplete");
  EXPECT_EQ(GetLineupTexts(pitcher, &card).Name, "Coyle, Emil(R)");
  EXPECT_EQ(GetLineupTexts(pitcher, &card).Description, "DH");

  named.SetSlot(10, TPlayerId{2}, TPosition::Pitcher);  // who has left the team
  EXPECT_EQ(GetLineupTexts(named, &card).Description, "DH, 1 Benched, Incomplete");
}

}  // namespace
}  // namespace dialogs
