#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/plays/CardResults.h"
#include "tests/engine/PlayedGame.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::string FromHex(std::string_view text) {
  std::string bytes;
  for (std::size_t i = 0; i < text.size(); i += 2) {
    bytes += static_cast<char>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16));
  }
  return bytes;
}

// A single to left with a man on second. He is sent home, the defense throws, and he is safe.
struct RPlacedBlock {
  std::size_t Offset;
  std::string_view Hex;
};
constexpr RPlacedBlock SingleBlocks[] = {
    {630,
     "8000000073696e676c652e370000000000000000960056020c00c834010000c90800c8350100002a01a021003400180"
     "03c00290044004f00c90300290001c94200290300290001c93900cb5a150000c93100290300cb9b150000c92600cbdc"
     "150000c91e00cb20160000c91600290300cb64160000c90b00290300cb20160000"},
    {5596,
     "44000000676f342e372e322e330000000000000056030d00140065023c40c92100650232"
     "3cc91a006502283842020700c90f0044020700c90800cbd31d0000cb081e0000"},
    {7688,
     "3500000061736b342e372e322e332e3100000000250102020e00cb84240000c90300c88f"
     "010000290203a501090800290102290001"},
    {9348,
     "6a00000064617368342e372e3300000000000000c8910100002e07250103020900c90d00"
     "c892010000cb3e2800006602020412001a003200cb60280000c92d00cb60280000c92500"
     "c8930100002902003802a501090800290103290002c90d00c894010000cb3e280000"},
    {10302, "22000000696e3400000000000000000000000000290200a501090800290102290001"},
};

TEST(PlateAppearance, GoesFromTheDiceThroughTheTablesToTheRun) {
  std::string blocks;
  for (const RPlacedBlock& block : SingleBlocks) {
    blocks.resize(block.Offset);
    blocks += FromHex(block.Hex);
  }
  TTestNotices notices;
  const TTables tables = LoadTables(MakeTableFiles(blocks,
                                                   [](const RTableLayout& layout, int element) {
                                                     if (layout.Element != TTableElement::Block) return 0;
                                                     return layout.Id == TTable::BOT && element == 275 ? 630 : -1;
                                                   }),
                                    notices);
  TPlayedGame game(tables);
  game.Start({.Runners = {2}, .Outs = 1, .Lead = -1});
  game.ChangeCard(TSide::Visitors, Batter(0), [](storage::RPlayerRecord& card) {
    card.CardResults[22] = 8;
    card.PlatoonRating = 1;
  });
  game.ChangeCard(TSide::Visitors, Batter(2), [](storage::RPlayerRecord& card) { card.Speed = 11; });

  game.ExecuteCommand(TCommand::Pitch);
  game.Random = platform::TRandom(20);
  game.ExecuteCommand(TCommand::HitAway);
  EXPECT_EQ(game.GetPlay().CardResult, 8);
  ASSERT_EQ(game.GetState(), TGameState::OffenseAnswers);
  game.ExecuteCommand(TCommand::OffenseDefault);
  ASSERT_EQ(game.GetState(), TGameState::DefenseAnswers);
  game.ExecuteCommand(TCommand::DefenseDefault);

  EXPECT_THAT(game.Messages, ElementsAre(309, 401, 404));
  platform::TRandom afterFiveDraws(20);
  for (int i = 0; i < 5; ++i) afterFiveDraws.Draw(1);
  EXPECT_EQ(game.Random.GetSeed(), afterFiveDraws.GetSeed());

  EXPECT_EQ(game.GetRunLead(TSide::Visitors), 0);
  EXPECT_EQ(game.GetOuts(), 1);
  EXPECT_EQ(game.GetBase(1).Runner, Batter(0));
  EXPECT_EQ(game.GetBattersLine().RunsBattedIn, 1);
  EXPECT_EQ(game.GetBattersLine(2).Runs, 1);
  EXPECT_EQ(game.GetPitchersLine().EarnedRuns, 1);
}

// The dice decide nothing that isn't on the card, in the tables or in the fielders' ratings.
TEST(PlateAppearance, IsAnOutWhenTheCardIsEmpty) {
  const TTables tables = MakePlayTables(WithHeader("nothing", TCode()(TOpcode::Stop).GetBytes()));
  TPlayedGame game(tables);
  game.Start();
  game.ChangeCard(TSide::Visitors, Batter(0), [](storage::RPlayerRecord& card) {
    card.CardResults = {};
    card.SecondColumn = {};
  });
  game.Play();
  EXPECT_EQ(game.GetPlay().CardResult, 13);
}

TEST(PlateAppearance, StrikesOutABatterBehindInTheCountMoreOften) {
  const TTables tables = MakePlayTables(WithHeader("nothing", TCode()(TOpcode::Stop).GetBytes()));
  const auto countStrikeouts = [&](int balls, int strikes) {
    int count = 0;
    for (std::uint32_t seed = 1; seed <= 2000; ++seed) {
      TPlayedGame game(tables, seed * 7919);
      game.Start();
      game.ChangeCard(TSide::Visitors, Batter(0), [](storage::RPlayerRecord& card) {
        std::ranges::fill(card.CardResults, 14);
        std::fill_n(card.CardResults.begin(), 9, 13);
      });
      game.SetCount(balls, strikes);
      game.Play();
      count += game.GetPlay().CardResult == 13;
    }
    return count;
  };
  // Nine cells of 36, then 16 of 43.
  EXPECT_NEAR(countStrikeouts(3, 0), 500, 60);
  EXPECT_NEAR(countStrikeouts(0, 2), 744, 60);
}

TEST(PlateAppearance, LosesHomeRunsToAWindThatTheHomeSideKnows) {
  const TTables tables = MakePlayTables(WithHeader("nothing", TCode()(TOpcode::Stop).GetBytes()));
  const auto countHeld = [&](TSide batting) {
    int count = 0;
    for (std::uint32_t seed = 1; seed <= 1000; ++seed) {
      TPlayedGame game(tables, seed * 7919);
      game.SetPark({.Rating = -36});
      game.Start({.Batting = batting});
      game.ChangeCard(batting, Batter(0), [](storage::RPlayerRecord& card) { card.CardResults.fill(card::HomeRun); });
      game.Play();
      count += game.GetPlay().CardResult >= card::FirstFly && game.GetPlay().CardResult <= card::LastFly;
    }
    return count;
  };
  EXPECT_NEAR(countHeld(TSide::Visitors), 1000 * 33 / 36, 50);
  EXPECT_NEAR(countHeld(TSide::Home), 1000 * 18 / 36, 50);
}

TEST(TestSwitches, SeedTheDiceAndForceResults) {
  const struct {
    std::string_view Parameter;
    std::optional<std::uint32_t> Seed;
    std::optional<int> Card, Running;
  } cases[] = {{"/R:7", 7u, {}, {}},   {"/r=4294967295", 4294967295u, {}, {}},
               {"/R7", {}, {}, {}},    {"/R=x", {}, {}, {}},
               {"/ob=42", {}, 42, {}}, {"/OB=43", {}, {}, {}},
               {"/OR=5", {}, {}, 5},   {"/OR=0", {}, {}, {}},
               {"-R=7", {}, {}, {}}};
  for (const auto& c : cases) {
    const RTestSwitches switches = ParseTestSwitches({&c.Parameter, 1});
    EXPECT_EQ(switches.Seed, c.Seed) << c.Parameter;
    EXPECT_EQ(switches.Forced.Card, c.Card) << c.Parameter;
    EXPECT_EQ(switches.Forced.Running, c.Running) << c.Parameter;
  }

  const TTables tables = MakePlayTables(WithHeader("nothing", TCode()(TOpcode::Stop).GetBytes()));
  int forced = 0;
  for (std::uint32_t seed = 1; seed <= 200; ++seed) {
    TPlayedGame game(tables, seed * 7919);
    game.SetForcedResults({.Card = 34});
    game.Start();
    game.Play();
    forced += game.GetPlay().CardResult == 34;
  }
  EXPECT_NEAR(forced, 100, 30);
}

}  // namespace
}  // namespace engine
