#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <numeric>
#include <tuple>

#include "engine/managers/ManagerDriver.h"
#include "tests/engine/PlayedGame.h"
#include "tests/engine/RuleFile.h"
#include "tests/support/TestLeague.h"

namespace engine {
namespace {

using storage::RPlayerGameRecord;
using testing::IsEmpty;

template <class TGet>
int SumPlayers(const TPlayedGame& game, TSide side, TGet get) {
  const auto& players = game.GetLineupCard(side).GetTeamStats().Players;
  return std::accumulate(players.begin(), players.end(), 0,
                         [&](int sum, const auto& player) { return player ? sum + get(player->Now.Record) : sum; });
}

template <class TGet>
int SumInnings(const TPlayedGame& game, TSide side, TGet get) {
  return std::accumulate(game.GetInnings().begin(), game.GetInnings().end(), 0,
                         [&](int sum, const storage::TInningStats& inning) { return sum + get(inning.Of(side)); });
}

void ExpectBalance(const TPlayedGame& game, TSide side) {
  const storage::RTeamTotals& totals = game.GetLineupCard(side).GetTeamStats().Totals;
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

// Games with the tables and the computer manager that the build has made from the content.
class WholeGames : public testing::Test {
protected:
  WholeGames() {
    std::filesystem::create_directory_symlink(INSTALLATION "/Managers", platform::GetDataFolder() / "Managers");
  }

  void Play(TPlayedGame& game) {
    storage::TManager manager("", "1", 0);
    manager.SetMode(storage::TManagerMode::Auto);
    for (const TSide side : {TSide::Visitors, TSide::Home}) game.EditLineupCard(side).SetManager(&manager);
    game.ExecuteCommand(TCommand::PlayGame);
    TManagerDriver(game, FManagers, game.Notices).PlayOn();
  }

  TTestNotices Notices;
  support::TTestHome FHome;
  TTables FTables = TTables::LoadAnnouncerTables(INSTALLATION "/Tables", Notices);
  TManagerLibrary FManagers;
};

TEST_F(WholeGames, EndProperlyAndBalance) {
  for (std::uint32_t seed = 1; seed <= 1000; ++seed) {
    SCOPED_TRACE(seed);
    TPlayedGame game(FTables, seed, seed % 2 == 0);
    game.SetPark({.Rating = 10, .WindStrength = 3, .WindWeights = {1, 1, 1}});
    Play(game);

    using enum TGameStatus;
    EXPECT_THAT(game.GetGameStatus(), testing::AnyOf(Final, Called, Tie, RainOut));  // it rains now and then
    ASSERT_THAT(game.Notices.Texts, IsEmpty());
    ExpectBalance(game, TSide::Visitors);
    ExpectBalance(game, TSide::Home);
    if (HasFailure()) break;
  }
}

// The game would wait for him for ever: his rule gives it no command, and what the last play did isn't his.
TEST_F(WholeGames, FireAManagerWhoOnlySetsASwitchThatAlreadyStandsSo) {
  const std::filesystem::path managers = platform::GetDataFolder() / "Managers";
  std::filesystem::remove(managers);
  std::filesystem::create_directory(managers);
  std::filesystem::copy_file(INSTALLATION "/Managers/MGR1.DCT", managers / "MGR1.DCT");
  rules::TRuleFile file;
  file.Rule(TDecisionType::DefensiveSubstitution, {}, {200 + ToInt(TDecision::Hold), 0xfe}, {0x10});
  platform::GetDisk().Write(managers / "MGR1.MOB", file.GetBytes());

  storage::TManager manager("", "1", 0);
  manager.SetMode(storage::TManagerMode::Auto);
  bool isAsked = false;
  for (std::uint32_t seed = 1; !isAsked && seed < 100; ++seed) {
    TPlayedGame game(FTables, seed);
    game.Start();
    game.Play();
    isAsked = game.GetState() == TGameState::DefenseDecides && game.GetBase(1).Runner != NoPlayer;
    if (!isAsked) continue;  // only a runner on first can be held
    const TSide side = game.GetDecidingSide();
    game.EditLineupCard(side).SetManager(&manager);
    EXPECT_FALSE(TManagerDriver(game, FManagers, game.Notices).Decide(side));
    EXPECT_EQ(game.Notices.Texts.size(), 1u);
  }
  EXPECT_TRUE(isAsked);
}

TEST_F(WholeGames, AreRainedOutNowAndThen) {
  constexpr std::uint32_t most = 20000;  // one in 600 is
  std::uint32_t seed = 1;
  for (; seed < most; ++seed) {
    TPlayedGame game(FTables, seed);
    Play(game);
    if (game.GetGameStatus() == TGameStatus::RainOut) break;
  }
  EXPECT_LT(seed, most);
}

TEST_F(WholeGames, HaveATriplePlayNowAndThen) {
  constexpr std::uint32_t most = 20000;
  const auto creditsOf = [](const TPlayedGame& game, storage::TPosition position) {
    const TLineupCardForGame& home = game.GetLineupCard(TSide::Home);
    const RPlayerGameRecord& line = home.GetPlayerStats(home.GetPositionPlayer(position))->Now.Record;
    return std::tuple(line.Putouts, line.Assists, line.TriplePlays);
  };
  std::uint32_t seed = 1;
  for (; seed < most; ++seed) {
    TPlayedGame game(FTables, seed);
    game.Start({.Runners = {1, 2}});
    game.Play();
    if (game.GetLineupCard(TSide::Home).GetTeamStats().Totals.TriplePlays == 0) continue;
    EXPECT_EQ(game.GetLine(TSide::Home, Pitcher(0)).OutsPitched, 3);
    EXPECT_EQ(creditsOf(game, storage::TPosition::ThirdBase), std::tuple(1, 1, 1));
    EXPECT_EQ(creditsOf(game, storage::TPosition::SecondBase), std::tuple(1, 1, 1));
    EXPECT_EQ(creditsOf(game, storage::TPosition::FirstBase), std::tuple(1, 0, 1));
    break;
  }
  EXPECT_LT(seed, most);
}

TEST_F(WholeGames, AreTheSameFromTheSameSeed) {
  const auto play = [&](std::uint32_t seed) {
    TPlayedGame game(FTables, seed);
    Play(game);
    return std::pair(game.Random.GetSeed(), game.Messages);
  };
  EXPECT_EQ(play(7), play(7));
  EXPECT_NE(play(7), play(8));
}

}  // namespace
}  // namespace engine
