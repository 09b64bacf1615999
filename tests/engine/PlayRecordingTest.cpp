#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/engine/PlayedGame.h"

namespace engine {
namespace {

using storage::TGameFlag;
using enum TOpcode;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int First = 3, SecondBaseman = 4, Third = 5, Short = 6;  // positions
constexpr int HomeWithoutRBI = 4;

// A game after one play of the block.
class TPlay {
public:
  TPlay(const RSituation& situation, const TCode& code, TCommand sign = TCommand::HitAway)
      : FTables(MakePlayTables(WithHeader("test", code.GetBytes()))), Game(FTables) {
    Game.Start(situation);
    Game.Play(sign);
    EXPECT_THAT(Game.Notices.Texts, IsEmpty());
  }

private:
  TTables FTables;

public:
  TPlayedGame Game;
};

TEST(PlayRecording, TellsDoublePlaysFromOtherPairsOfOuts) {
  using TMultipleOut = RPlay::TMultipleOut;
  const struct {
    const char* Play;
    std::vector<int> Runners;
    TCode Code;
    TMultipleOut Kind;
  } cases[] = {
      {"short to second to first",
       {1},
       TCode()(Assist, Short)(Putout, SecondBaseman, 1)(Assist, SecondBaseman)(Putout, First, 0),
       TMultipleOut::DoublePlay},
      {"a liner, and the runner doubled off", {1}, TCode()(Putout, Short, 0)(Putout, First, 1), TMultipleOut::None},
      {"a runner forced by the third baseman",
       {1},
       TCode()(Assist, Short)(Putout, Third, 1)(Assist, Third)(Putout, First, 0),
       TMultipleOut::None},
      {"a runner who wasn't forced",
       {2},
       TCode()(Assist, Short)(Putout, Third, 2)(Assist, Third)(Putout, First, 0),
       TMultipleOut::None},
      {"an error between the outs",
       {1},
       TCode()(Assist, Short)(Putout, SecondBaseman, 1)(Error, SecondBaseman)(Putout, First, 0),
       TMultipleOut::None},
      {"around the horn",
       {1, 2},
       TCode()(Putout, Third, 2)(Assist, Third)(Putout, SecondBaseman, 1)(Assist, SecondBaseman)(Putout, First, 0),
       TMultipleOut::TriplePlay},
  };
  for (const auto& c : cases) {
    TPlay play({.Runners = c.Runners}, c.Code);
    EXPECT_EQ(play.Game.GetPlay().DoublePlayKind, c.Kind) << c.Play;
    EXPECT_EQ(play.Game.GetLine(TSide::Visitors, Batter(0)).DoublePlaysHitInto,
              c.Kind == TMultipleOut::DoublePlay ? 1 : 0)
        << c.Play;
  }
}

TEST(PlayRecording, EndsAGameThatOutgrowsItsCounters) {
  const TTables tables = MakePlayTables(WithHeader("test", TCode()(Putout, Short, 0).GetBytes()));
  TPlayedGame game(tables);
  game.Start();
  const auto playOn = [&] {
    while (game.IsInProgress()) game.Play();
  };
  EXPECT_THROW(playOn(), std::overflow_error);
  EXPECT_EQ(game.GetInning(), 86);
  EXPECT_EQ(game.GetGameStatus(), storage::TGameStatus::Cancelled);
  EXPECT_THAT(game.Notices.Texts, IsEmpty());
}

TEST(PlayRecording, ShortensTheHitThatWinsTheGame) {
  const struct {
    const char* What;
    std::vector<int> Runners;
    TCode Code;
    std::array<int, 4> Hits;
    int Runs;
  } cases[] = {
      {"a triple with a man on second", {2}, TCode()(Hit, 3)(Move, 2, 0)(Move, 0, 3), {0, 1, 0, 0}, 1},
      {"a double with men on second and third",
       {2, 3},
       TCode()(Hit, 2)(Move, 3, 0)(Move, 2, 0)(Move, 0, 2),
       {1, 0, 0, 0},
       1},
      {"a home run with a man on first", {1}, TCode()(Hit, 4)(Move, 1, 0)(Move, 0, 0), {0, 0, 0, 1}, 2},
      {"an error", {3}, TCode()(Error, Short)(Move, 3, HomeWithoutRBI)(Move, 0, 1), {0, 0, 0, 0}, 1},
  };
  for (const auto& c : cases) {
    TPlay play({.Runners = c.Runners, .Inning = 9, .Batting = TSide::Home}, c.Code);
    EXPECT_EQ(play.Game.GetGameStatus(), TGameStatus::Final) << c.What;
    EXPECT_EQ(play.Game.GetRunLead(TSide::Home), c.Runs) << c.What;
    EXPECT_THAT(play.Game.GetLine(TSide::Home, Batter(0)).Hits, testing::ElementsAreArray(c.Hits)) << c.What;
    EXPECT_THAT(play.Game.GetLine(TSide::Visitors, Pitcher(0)).HitsAllowed, testing::ElementsAreArray(c.Hits))
        << c.What;
  }
}

TEST(PlayRecording, ChargesThePitcherOnlyWithRunsThatHeAllowed) {
  const struct {
    const char* What;
    int Outs;
    TCode Code;
    int Earned;
  } cases[] = {
      {"a single", 0, TCode()(Hit, 1)(Move, 3, 0)(Move, 0, 1), 1},
      {"a wild pitch", 0, TCode()(WildPitch)(GoesOn)(Move, 3, HomeWithoutRBI), 1},
      {"a passed ball", 0, TCode()(PassedBall)(GoesOn)(Move, 3, HomeWithoutRBI), 0},
      {"an error", 0, TCode()(Error, Short)(Move, 3, HomeWithoutRBI)(Move, 0, 1), 0},
      {"a single after an error that would have ended the inning", 2,
       TCode()(Error, Short)(Hit, 1)(Move, 3, 0)(Move, 0, 1), 0},
      {"the batter himself, who had reached on an error", 0, TCode()(Error, Short)(Move, 0, 1)(Move, 1, 0), 0},
  };
  for (const auto& c : cases) {
    TPlay play({.Runners = {3}, .Outs = c.Outs}, c.Code);
    EXPECT_EQ(play.Game.GetPitchersLine().RunsAllowed, 1) << c.What;
    EXPECT_EQ(play.Game.GetPitchersLine().EarnedRuns, c.Earned) << c.What;
  }
}

TEST(PlayRecording, ChargesARunToThePitcherWhoLeftTheRunnerAndCountsItForHisRelief) {
  const auto single = TCode()(Hit, 1)(Move, 3, 0)(Move, 2, 3)(Move, 0, 1);
  const TTables tables = MakePlayTables(WithHeader("test", single.GetBytes()));
  TPlayedGame game(tables);
  game.Start({.Runners = {2, 3}});
  game.EditLineupCard(TSide::Home).AssignSlot(9, Pitcher(1), TPosition::Pitcher);
  game.Play();
  EXPECT_EQ(game.GetPitchersLine().EarnedRuns, 1);
  const storage::RPlayerGameRecord& relief = game.GetLine(TSide::Home, Pitcher(1));
  EXPECT_EQ(relief.InheritedRunners, 2);
  EXPECT_EQ(relief.InheritedRunnersScored, 1);
  EXPECT_EQ(relief.RunsAllowed, 0);
}

TEST(PlayRecording, MarksTheRunnerWhomAMisplayHelped) {
  const struct { int Fielder, Base; } cases[] = {{SecondBaseman, 2}, {Short, 2}, {Third, 3}};
  for (const auto& c : cases) {
    constexpr int end = 9, tries = 2000;
    const TCode code = TCode()(Misplay, c.Fielder).Branch(end)(Message, 1, 0, 0, 0);
    const TTables tables = MakePlayTables(WithHeader("test", code.GetBytes()));
    int seed = 1;
    for (; seed < tries; ++seed) {  // few balls are misplayed
      TPlayedGame game(tables, static_cast<std::uint32_t>(seed));
      game.Start({.Runners = {2, 3}});
      game.Play();
      if (game.Messages.empty()) continue;
      EXPECT_EQ(game.GetBase(c.Base).Status, TBase::TStatus::Unearned) << c.Fielder;
      EXPECT_EQ(game.GetBase(5 - c.Base).Status, TBase::TStatus::Earned) << c.Fielder;
      break;
    }
    EXPECT_LT(seed, tries) << c.Fielder;
  }
}

TEST(PlayRecording, CountsStolenBasesForRunnerCatcherAndPitcher) {
  TPlay play({.Runners = {1, 2, 3}}, TCode()(GoesOn)(Steal, 0)(Steal, 3)(Steal, 2));
  const TPlayedGame& game = play.Game;
  EXPECT_THAT(game.GetBattersLine(3).StolenBases, ElementsAre(0, 0, 1));
  EXPECT_THAT(game.GetBattersLine(2).StolenBases, ElementsAre(0, 1, 0));
  EXPECT_THAT(game.GetBattersLine(1).StolenBases, ElementsAre(1, 0, 0));
  EXPECT_THAT(game.GetLine(TSide::Home, Batter(0)).StealsAllowedCatching, ElementsAre(1, 1, 1));
  EXPECT_THAT(game.GetPitchersLine().StealsAllowedPitching, ElementsAre(1, 1, 1));
  EXPECT_EQ(game.GetPitchersLine().EarnedRuns, 1);
  EXPECT_EQ(game.GetBase(3).Runner, Batter(2));
  EXPECT_EQ(game.GetBase(2).Runner, Batter(1));
  EXPECT_EQ(game.GetBase(0).Runner, Batter(0));  // still his turn
}

TEST(PlayRecording, KeepsThePitchersOfRecordWithTheScore) {
  // The home team comes from behind against the starter.
  TPlay play({.Runners = {2, 3}, .Inning = 8, .Lead = -1, .Batting = TSide::Home},
             TCode()(Hit, 2)(Move, 3, 0)(Move, 2, 0)(Move, 0, 2));
  EXPECT_EQ(play.Game.GetLineupCard(TSide::Visitors).GetPitchers().LossCandidate, Pitcher(0));
  EXPECT_EQ(play.Game.GetLine(TSide::Home, Pitcher(0)).RunSupport, 2);
}

TEST(PlayRecording, TellsASacrificeBuntFromAFly) {
  const auto code = TCode()(Assist, Third)(Putout, First, 0)(Sacrifice)(Move, 1, 2);
  TPlay bunt({.Runners = {1}}, code, TCommand::Bunt);
  EXPECT_EQ(bunt.Game.GetBattersLine().SacrificeHits, 1);
  TPlay fly({.Runners = {3}}, TCode()(Putout, 8, 0)(Sacrifice)(Move, 3, 0));
  EXPECT_EQ(fly.Game.GetBattersLine().SacrificeFlies, 1);
  for (const TPlay* play : {&bunt, &fly}) EXPECT_EQ(play->Game.GetBattersLine().AtBats, 0);
}

}  // namespace
}  // namespace engine
