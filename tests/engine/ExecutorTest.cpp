#include <functional>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/engine/PlayedGame.h"

namespace engine {
namespace {

using storage::THand;
using enum TOpcode;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr int Us = 1, Them = 0;         // the sides at bat and in the field
constexpr int AtBat = 8, OnMound = 12;  // players of a side

// A message says which way a block went.
TCode Say(TCode code, int number) {
  return code(Message, number, 0, 0, 0);
}

struct ROutcome {
  std::vector<int> Messages;
  std::vector<std::string> Notices;
  int Outs;
};

// In the last of the ninth, one behind, with one out and men on first and third, the batter swings at the first pitch.
ROutcome RunBlocks(const std::vector<TCode>& blocks, const std::function<void(TPlayedGame&)>& prepare = {}) {
  std::string bytes;
  for (const TCode& block : blocks) bytes += WithHeader("test", block.GetBytes());
  const TTables tables = MakePlayTables(bytes);
  TPlayedGame game(tables);
  game.Start({.Runners = {1, 3}, .Outs = 1, .Inning = 9, .Lead = -1, .Batting = TSide::Home});
  if (prepare) prepare(game);
  game.Play();
  return {game.Messages, game.Notices.Texts, game.GetOuts()};
}

TEST(Instructions, TestWhatTheirNamesSay) {
  const auto batter = [](auto change) {
    return [=](TPlayedGame& game) { game.ChangeCard(TSide::Home, Batter(0), change); };
  };
  const struct {
    const char* What;
    TCode Test;  // without its branch
    bool Holds;
    std::function<void(TPlayedGame&)> Prepare = {};
  } cases[] = {
      {"the tables number the occupied bases in their own way", TCode()(Situation, 5), true},
      {"nobody is on second", TCode()(There, Us, 10), false},
      {"a switch hitter turns to the left against a right-hander", TCode()(BatsFrom, 1), true,
       batter([](auto& card) { card.Bats = THand::Both; })},
      {"a right-hander doesn't", TCode()(BatsFrom, 1), false},
      {"the batter is a left-hander", TCode()(Bats, Us, AtBat, 1), true,
       batter([](auto& card) { card.Bats = THand::Left; })},
      {"the pitcher throws with his right hand", TCode()(Throws, Them, OnMound, 0), true},
      {"a runner without a speed is slow", TCode()(Slow, 1), true,
       [](TPlayedGame& game) { game.ChangeCard(TSide::Home, Batter(1), [](auto& card) { card.Speed = 1; }); }},
      {"another isn't fast", TCode()(Fast, 3), false},
      {"the edge of a batter of type 3 against a right-hander", TCode()(Platoon, 2), true,
       batter([](auto& card) { card.PlatoonType = 3; })},
      {"a margin of one run; the second number means nothing", TCode()(Margin, 1, 99), true},
      {"a lead of -1 to 0", TCode()(Lead, -1, -1, -1, -1, 0, 0, 0, 0), true},
      {"at least nine innings", TCode()(Inning, 3, 9, 0), true},
      {"the man on third ties the game", TCode()(TieOnBase, 3), true},
      {"the man on first doesn't", TCode()(TieOnBase, 1), false},
      {"he wins it", TCode()(WinningRun, 1), true},
      {"one run more doesn't win it", TCode()(WalkOffRun, 0), false},
      {"two do", TCode()(WalkOffRun, 1), true},
      {"the pitcher plays the first position, whose code is 0", TCode()(Plays, Them, OnMound, 0), true},
      {"an outfielder's own position is all three", TCode()(Primary, Us, AtBat, 8), true,
       batter([](auto& card) { card.PrimaryPosition = 7; })},
      {"the batter has the first slot", TCode()(Slot, Us, AtBat, 2, 1), true},
      {"a speed above 8", TCode()(CardStat, Us, AtBat, 0, 4, 8, 0, 0, 0), true},
      {"no at-bats today", TCode()(PlayerStat, Us, AtBat, 1, 2, 2, 0, 0, 0, 0), true},
      {"the better of two classes is the greater", TCode()(CompareClass, Us, AtBat, 1, 9, 4, Us, AtBat, 1, 6), true},
      {"nobody leads a league that isn't there", TCode()(Rank, Us, AtBat, 0, 8, 0, 1, 10, 0, 0, 0), false},
  };
  for (const auto& c : cases) {
    const int branch = static_cast<int>(c.Test.GetBytes().size()) + 2 + 6;
    const ROutcome outcome = RunBlocks({Say(Say(TCode(c.Test).Branch(branch), 1)(Stop), 2)}, c.Prepare);
    EXPECT_THAT(outcome.Messages, ElementsAre(c.Holds ? 1 : 2)) << c.What;
    EXPECT_THAT(outcome.Notices, IsEmpty()) << c.What;
  }
}

TEST(Instructions, FollowOneAnotherThroughCallsAndBranches) {
  constexpr int header = 20;
  const int second = header + 11;  // behind a first block of 11 bytes
  const struct {
    const char* What;
    std::vector<TCode> Blocks;
    std::vector<int> Messages;
  } cases[] = {
      {"a block that ends returns to its caller", {Say(TCode()(Call, second, 0, 0, 0), 1)(Stop), Say({}, 2)}, {2, 1}},
      {"a third out ends the callers, too",
       {Say(TCode()(Call, second, 0, 0, 0), 1)(Stop), Say({}, 2)(Putout, 4, 1)(Putout, 3, 0)},
       {2}},
      {"a choice of one goes on", {Say(TCode()(Choose, 1), 1)}, {1}},
      {"an answer that wasn't given counts as the second",
       {Say(Say(TCode()(Setting, 3, 3).Branch(13).Branch(7), 1)(Stop), 2)},
       {2}},
      {"a skip beyond the end ends the block", {Say(TCode()(Skip).Branch(500), 1)}, {}},
      {"a call that leads to no block goes on", {Say(TCode()(Call, -1, -1, -1, -1), 1)(Stop)}, {1}},
  };
  for (const auto& c : cases) {
    const ROutcome outcome = RunBlocks(c.Blocks);
    EXPECT_EQ(outcome.Messages, c.Messages) << c.What;
    EXPECT_THAT(outcome.Notices, IsEmpty()) << c.What;
  }
}

TEST(Executor, ReportsABrokenBlockAndCountsTheBatterOut) {
  const struct {
    TCode Code;
    const char* Message;
  } cases[] = {
      {TCode()(static_cast<TOpcode>(40)),
       "Exception OpCode=40 StackCount=0 Module=\"test            ...\" Invalid OpCode=40"},
      {TCode()(Call, 0, 0, 0, 0), "The block doesn't end."},
      {TCode()(Far, 0, 0, 0, 0, 0), "The block doesn't end."},
      {TCode()(Outs, 2).Branch(-9), "Invalid code position"},
      {TCode()(Outs), "Invalid code position"},
      {TCode()(GoTo, 3, 0, 0, 0), "Invalid code position"},
      {TCode()(Steal, 1), "ERangeError OpCode=54"},
      {TCode()(Move, 2, 0), "No runner to score."},
      {TCode()(RunningPlay), "No block for this play."},
  };
  for (const auto& c : cases) {
    const ROutcome outcome = RunBlocks({c.Code});
    EXPECT_THAT(outcome.Notices, ElementsAre(HasSubstr(c.Message)));
    EXPECT_EQ(outcome.Outs, 2) << c.Message;
  }
}

TEST(Executor, AsksAManagerAndGoesOnWithHisAnswer) {
  // With a man on third the batting side is asked whether he goes home: the first button is yes.
  const TCode code = Say(Say(TCode()(Ask, 2, 1, 2).Branch(12), 1)(Stop), 2)(Putout, 3, 0);
  const TTables tables = MakePlayTables(WithHeader("test", code.GetBytes()));
  const struct {
    TCommand Answer;
    int Message;
  } cases[] = {{TCommand::OffenseButton1, 1}, {TCommand::OffenseDefault, 2}};
  for (const auto& c : cases) {
    TPlayedGame game(tables);
    game.Start({.Runners = {3}});
    game.Play();
    ASSERT_EQ(game.GetState(), TGameState::OffenseAnswers);
    EXPECT_THAT(game.Messages, IsEmpty());
    game.ExecuteCommand(c.Answer);
    EXPECT_THAT(game.Messages, ElementsAre(c.Message));
    EXPECT_EQ(game.GetState(), TGameState::DefenseDecides);
  }
}

// Of all the blocks between plays only the right one speaks here.
TEST(StepsBetweenPlays, HaveTheirOwnWords) {
  constexpr int words = 7, visitorsPitcher = 9;
  const auto give = [](std::initializer_list<TCommand> commands) {
    return [commands = std::vector(commands)](TPlayedGame& game) {
      for (const TCommand command : commands) game.ExecuteCommand(command);
    };
  };
  const auto change = [](TSide side, int slot, TRosterIndex player, TPosition position) {
    return [=](TPlayedGame& game) { game.AssignSlotInGame(side, slot, player, position); };
  };
  const struct {
    const char* What;
    TTable Table;
    int Element;
    std::function<void(TPlayedGame&)> Do;
  } cases[] = {
      {"the pitcher gets ready", TTable::FCPitcherSetOT, 0, give({TCommand::Pitch})},
      {"a time-out", TTable::TOOT, 1, give({TCommand::Pitch, TCommand::TimeOut})},
      {"a pinch hitter", TTable::SubOT, 0, change(TSide::Home, 1, Substitute(0), TPosition::None)},
      {"a pinch runner", TTable::SubOT, 1, change(TSide::Home, 2, Substitute(0), TPosition::None)},
      {"a fielder", TTable::SubOT, 3, change(TSide::Visitors, 1, Substitute(0), TPosition::Catcher)},
      {"a reliever", TTable::SubOT, 7, change(TSide::Visitors, visitorsPitcher, Pitcher(1), TPosition::Pitcher)},
  };
  for (const auto& c : cases) {
    const std::string block = WithHeader("words", Say({}, words).GetBytes());
    TTestNotices notices;
    const TTables tables =
        LoadTables(MakeTableFiles(block,
                                  [&](const RTableLayout& layout, int element) {
                                    const bool speaks = layout.Id == c.Table && element == c.Element;
                                    return layout.Element == TTableElement::Block && !speaks ? -1 : 0;
                                  }),
                   notices);
    TPlayedGame game(tables);
    game.SetSoundOptions({.BroadcastLevel = 4});
    game.Start({.Runners = {1}, .Inning = 9, .Batting = TSide::Home});
    c.Do(game);
    EXPECT_THAT(game.Messages, ElementsAre(words)) << c.What;
  }
}

}  // namespace
}  // namespace engine
