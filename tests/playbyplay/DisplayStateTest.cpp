#include <gtest/gtest.h>

#include "playbyplay/DisplayState.h"
#include "tests/engine/PlayedGame.h"

namespace playbyplay {
namespace {

using engine::Batter;
using engine::Pitcher;
using engine::TCommand;
using engine::TSide;
using storage::RPlayerRecord;
using storage::THand;
using TFigure = storage::tFOFieldPosition;

// The home team bats with runners on first and third.
class DisplayState : public testing::Test {
protected:
  DisplayState() { Game.Start({.Runners = {1, 3}, .Batting = TSide::Home}); }

  std::string GetText(TFigure position) const {
    const RDisplayState label = GetDisplayState(Game, position);
    return label.Name + "|" + label.Detail + "|" + label.Action;
  }

  const engine::TTables Tables = engine::MakePlayTables("");
  engine::TPlayedGame Game{Tables};
};

TEST_F(DisplayState, NamesEverybodyOnTheFieldWithHisRatingAndWhatIsSet) {
  Game.ChangeCard(TSide::Visitors, Pitcher(0), [](RPlayerRecord& card) { card.Throws = THand::Left; });
  Game.ChangeCard(TSide::Visitors, Batter(0), [](RPlayerRecord& card) { card.ThrowingRating = 2; });
  Game.ChangeCard(TSide::Home, Batter(0), [](RPlayerRecord& card) {
    card.PlatoonType = 1;
    card.PlatoonRating = 3;
  });
  Game.ExecuteCommand(TCommand::HoldRunner);
  Game.ExecuteCommand(TCommand::InfieldIn);
  const struct {
    TFigure Position;
    const char* Text;
  } cases[] = {
      {TFigure::foPitcher, "Player15|1  L12|"}, {TFigure::foCatcher, "Player0|7 th +2|"},
      {TFigure::foShortStop, "Player4|8|"},     {TFigure::foCenterFielder, "Player6|2 a30|"},
      {TFigure::foBatter, "Player0|PL 3|"},     {TFigure::foFirstBaseRunner, "Player1|9|HOLD"},
      {TFigure::foSecondBaseRunner, "||"},      {TFigure::foThirdBaseRunner, "Player3|9|"},
      {TFigure::foAwayManager, "YOU||IN"},      {TFigure::foHomeManager, "YOU||"},
  };
  for (const auto& c : cases) EXPECT_EQ(GetText(c.Position), c.Text);

  Game.Start({.Runners = {3}, .Batting = TSide::Home});
  Game.ExecuteCommand(TCommand::Stretch);
  EXPECT_EQ(GetText(TFigure::foThirdBaseRunner), "Player3|9|STRETCH");
}

TEST_F(DisplayState, TellsWhoCantGoOn) {
  Game.EditLineupCard(TSide::Visitors).EditStatus(Batter(4)).Role = storage::TRole::Injured;
  EXPECT_EQ(GetText(TFigure::foShortStop), "Player4|Injured|");
  EXPECT_FALSE(GetDisplayState(Game, TFigure::foShortStop).IsEligible);
}

TEST_F(DisplayState, ASwitchHitterStandsAcrossFromThePitchersHand) {
  const struct {
    THand Bats, Throws;
    bool IsLeft;
  } cases[] = {
      {THand::Right, THand::Left, false},
      {THand::Left, THand::Left, true},
      {THand::Both, THand::Right, true},
      {THand::Both, THand::Left, false},
  };
  for (const auto& c : cases) {
    Game.ChangeCard(TSide::Home, Batter(0), [&](RPlayerRecord& card) { card.Bats = c.Bats; });
    Game.ChangeCard(TSide::Visitors, Pitcher(0), [&](RPlayerRecord& card) { card.Throws = c.Throws; });
    EXPECT_EQ(GetDisplayState(Game, TFigure::foBatter).BatsLeft, c.IsLeft);
  }
}

TEST_F(DisplayState, FiguresOfThePitcherAndTheBatterStandBetweenPitches) {
  EXPECT_EQ(GetDisplayState(Game, TFigure::foAwayStats).Player, Pitcher(0));
  EXPECT_EQ(GetDisplayState(Game, TFigure::foHomeStats).Player, Batter(0));
  Game.ExecuteCommand(TCommand::CancelGame);
  EXPECT_EQ(GetDisplayState(Game, TFigure::foAwayStats).Side, TSide::None);
}

}  // namespace
}  // namespace playbyplay
