#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <numeric>

#include "tests/engine/PlayedGame.h"

namespace engine {
namespace {

using storage::RPlayerGameRecord;
using testing::IsEmpty;

template <class TGet>
int SumPlayers(const TPlayedGame& game, TSide side, TGet get) {
  const auto& players = game.GetCard(side).GetTeamStats().Players;
  return std::accumulate(players.begin(), players.end(), 0,
                         [&](int sum, const auto& player) { return player ? sum + get(player->Now.Record) : sum; });
}

template <class TGet>
int SumInnings(const TPlayedGame& game, TSide side, TGet get) {
  return std::accumulate(game.GetInnings().begin(), game.GetInnings().end(), 0,
                         [&](int sum, const storage::TInningStats& inning) { return sum + get(inning.Of(side)); });
}

void ExpectBalance(const TPlayedGame& game, TSide side) {
  const storage::RTeamTotals& totals = game.GetCard(side).GetTeamStats().Totals;
  const auto ofPlayers = [&](TSide whose, auto get) { return SumPlayers(game, whose, get); };
  const auto ofInnings = [&](auto get) { return SumInnings(game, side, get); };
  const TSide other = storage::Other(side);

  EXPECT_EQ(ofPlayers(side, [](const RPlayerGameRecord& line) { return line.Runs; }), totals.Runs);
  EXPECT_EQ(ofInnings([](const auto& half) { return half.Runs; }), totals.Runs);
  EXPECT_EQ(ofPlayers(other, [](const RPlayerGameRecord& line) { return line.RunsAllowed; }), totals.Runs);

  const auto hits = [](const auto& counts) { return std::accumulate(counts.begin(), counts.end(), 0); };
  EXPECT_EQ(ofPlayers(side, [&](const RPlayerGameRecord& line) { return hits(line.Hits); }), totals.Hits);
  EXPECT_EQ(ofPlayers(other, [&](const RPlayerGameRecord& line) { return hits(line.HitsAllowed); }), totals.Hits);

  const int appearances = ofPlayers(side, [](const RPlayerGameRecord& line) {
    return line.AtBats + line.Walks + line.HitByPitch + line.SacrificeHits + line.SacrificeFlies + line.Interferences;
  });
  const int batters = ofInnings([](const auto& half) { return half.Batters; });
  EXPECT_EQ(appearances, batters);

  const int outs = ofPlayers(other, [](const RPlayerGameRecord& line) { return line.OutsPitched; });
  EXPECT_EQ(ofPlayers(other, [](const RPlayerGameRecord& line) { return line.Putouts; }), outs);
  EXPECT_EQ(ofPlayers(other, [](const RPlayerGameRecord& line) { return line.OutsPlayed; }), 9 * outs);
  EXPECT_EQ(batters, totals.Runs + outs + totals.LeftOnBase);
}

TEST(WholeGames, EndProperlyAndBalance) {
  TTestNotices notices;
  const TTables tables = TTables::LoadAnnouncerTables(INSTALLATION "/Tables", notices);
  for (std::uint32_t seed = 1; seed <= 1000; ++seed) {
    SCOPED_TRACE(seed);
    TPlayedGame game(tables, seed);
    game.ExecuteCommand(TCommand::PlayGame);
    while (game.IsInProgress()) PlayOneCommand(game);

    ASSERT_THAT(game.Notices.Texts, IsEmpty());
    using enum TGameStatus;
    EXPECT_THAT(game.GetGameStatus(), testing::AnyOf(Final, Called, Tie, RainOut));  // it rains now and then
    ExpectBalance(game, TSide::Visitors);
    ExpectBalance(game, TSide::Home);
    if (HasFailure()) break;
  }
}

TEST(WholeGames, AreTheSameFromTheSameSeed) {
  TTestNotices notices;
  const TTables tables = TTables::LoadAnnouncerTables(INSTALLATION "/Tables", notices);
  const auto play = [&](std::uint32_t seed) {
    TPlayedGame game(tables, seed);
    game.ExecuteCommand(TCommand::PlayGame);
    while (game.IsInProgress()) PlayOneCommand(game);
    return std::pair(game.Random.GetSeed(), game.Messages);
  };
  EXPECT_EQ(play(7), play(7));
  EXPECT_NE(play(7), play(8));
}

}  // namespace
}  // namespace engine
