#include <cstdlib>
#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "playbyplay/PlayByPlay.h"
#include "tests/playbyplay/AnnouncedGame.h"

namespace playbyplay {
namespace {

using engine::TGameEvent;
using engine::TRunKind;
using engine::TSide;
using storage::TPlayerId;
using testing::ElementsAre;
using TKind = TPlayLine::TKind;

enum TMessage { Silence, Bounces, Stops, Scores, Blank };

// The home team bats in the sixth with one out and a man on third; the visitors lead 10 to 8.
class PlayByPlay : public testing::Test {
protected:
  PlayByPlay() {
    Symbols.BlankLine = Blank;
    Game.Start({.Runners = {3}, .Outs = 1, .Inning = 6, .Lead = -2, .Batting = TSide::Home});
  }

  void Announce(int message) { Lines.Handle({.Kind = TGameEvent::AnnouncerMessage, .Message = message}); }
  std::vector<std::string> GetTexts() const {
    std::vector<std::string> texts;
    for (const TPlayLine& line : Lines.GetLines()) texts.push_back(line.Text);
    return texts;
  }

  const engine::TTables Tables = MakeSpokenTables({"", "to &SS it bounces", "&O&3 stops", "&3 scores", "{blank}"});
  TAnnouncerSymbols Symbols = LoadInstalledSymbols();
  platform::TRandom Random{1};
  engine::TPlayedGame Game{Tables};
  TPlayByPlay Lines{{Game, Symbols, Random, Game.Notices}};
};

TEST_F(PlayByPlay, KeepsTheLinesOfAPlayWithWhereItBeganAndWhatCameOfIt) {
  std::vector<std::string> told;
  Lines.OnNewLine = [&](const TPlayLine& line) { told.push_back(line.Text); };
  Lines.Handle({TGameEvent::Pitch});
  for (const int message : {Silence, Bounces, Scores}) Announce(message);
  ++Game.EditLineupCard(TSide::Home).EditTeamStats().Totals.Runs;
  Lines.Handle({TGameEvent::EndOfPlay});

  EXPECT_THAT(GetTexts(), ElementsAre("To Player4 it bounces", "Player3 scores"));
  EXPECT_EQ(told, GetTexts());
  const TPlayLine &first = Lines.GetLines()[0], &last = Lines.GetLines()[1];
  EXPECT_TRUE(first.HasSnapshot);
  EXPECT_EQ(first.Kind, TKind::Play);
  EXPECT_EQ(first.Inning, 6);
  EXPECT_EQ(first.BattingSide, TSide::Home);
  EXPECT_EQ(first.Outs, 1);
  EXPECT_EQ(first.BaseSituation, engine::TBaseSituation::Third);
  EXPECT_EQ(first.HomeRuns, 8);
  EXPECT_EQ(first.VisitorsRuns, 10);
  EXPECT_EQ(first.Batter, TPlayerId{1});
  EXPECT_EQ(first.Pitcher, TPlayerId{16});
  EXPECT_FALSE(first.HasScore);
  EXPECT_FALSE(last.HasSnapshot);
  EXPECT_TRUE(last.HasScore);
  EXPECT_EQ(last.HomeRuns, 9);
}

TEST_F(PlayByPlay, KnowsWhatALineIsAboutAndStartsAfreshWithEachGame) {
  const auto run = [&](TRunKind kind) {
    Lines.Handle({.Kind = TGameEvent::BlockStarted, .Run = kind});
    Announce(Bounces);
    Lines.Handle({.Kind = TGameEvent::BlockEnded, .Run = kind});
    return Lines.GetLines().back().Kind;
  };
  EXPECT_EQ(run(TRunKind::LineupChange), TKind::Substitution);
  EXPECT_EQ(run(TRunKind::Introduction), TKind::Talk);
  Announce(Blank);
  EXPECT_EQ(Lines.GetLines().back().Kind, TKind::Ordinary);
  Lines.Handle({TGameEvent::GameOver});
  EXPECT_EQ(Lines.GetLines().back().Kind, TKind::Final);
  EXPECT_THAT(GetTexts(), ElementsAre("To Player4 it bounces", "To Player4 it bounces", "", "   FINAL"));

  Lines.Handle({TGameEvent::GameReset});
  EXPECT_TRUE(Lines.GetLines().empty());
  Game.Start({.Inning = 2});
  Game.ExecuteCommand(engine::TCommand::CancelGame);
  Lines.Handle({TGameEvent::GameOver});
  EXPECT_THAT(GetTexts(), ElementsAre("   CANCELLED"));
}

TEST_F(PlayByPlay, MayLeaveOutWhatAComputerManagerDecides) {
  const platform::TTestFolder home("/dev/shm");
  setenv("YOLT_HOME", home.GetPath().c_str(), 1);
  std::filesystem::create_directory(home / "Data");
  std::filesystem::create_directory_symlink(INSTALLATION "/Managers", home / "Data/Managers");
  storage::TManager manager("", "1", 0);
  unsetenv("YOLT_HOME");
  manager.SetMode(storage::TManagerMode::Auto);
  Game.EditLineupCard(TSide::Home).SetManager(&manager);
  storage::RLocalOptions options;
  options.NoAutoDecisions = true;
  Game.SetLocalOptions(options);

  Lines.Handle({TGameEvent::Pitch});
  for (const int message : {Stops, Stops, Scores}) Announce(message);
  EXPECT_THAT(GetTexts(), ElementsAre("Player3 stops", "Player3 scores"));  // a play has its first line
}

}  // namespace
}  // namespace playbyplay
