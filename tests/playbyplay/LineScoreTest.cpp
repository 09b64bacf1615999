#include <gtest/gtest.h>

#include "playbyplay/LineScore.h"
#include "tests/engine/TestGame.h"

namespace playbyplay {
namespace {

using engine::TGameEvent;
using engine::TPlayCaption;
using engine::TSide;

// Each batter hits a home run, until somebody puts out the rest of the half inning.
class TSluggersGame final : public engine::TTestEngine, private engine::TGameObserver {
public:
  TSluggersGame() {
    SetObserver(this);
    ExecuteCommand(engine::TCommand::PlayGame);
  }

  // Plays the next half inning.
  void Score(int runs) {
    const TSide side = GetBattingSide();
    const int inning = GetInning();
    FRunsToScore = runs;
    while (IsInProgress() && GetInning() == inning && GetBattingSide() == side) PlayOneCommand();
  }

  TLineScore LineScore{*this};

private:
  void Handle(const engine::RGameEvent& event) override { LineScore.Handle(event); }

  void RunPlay() override {
    if (FRunsToScore == 0) return PutOut(0);
    --FRunsToScore;
    ++EditInning(GetBattingSide()).Runs;
    ++EditLineupCard(GetBattingSide()).EditTeamStats().Totals.Runs;
    FBases[0] = {};
  }

  int FRunsToScore = 0;
};

TEST(LineScore, AnInningStaysEmptyUntilThereIsSomethingToPutUp) {
  const std::optional<int> nothing;
  TSluggersGame game;
  const auto expect = [&](int inning, std::optional<int> visitors, std::optional<int> home) {
    EXPECT_EQ(game.LineScore.GetRuns(TSide::Visitors, inning), visitors);
    EXPECT_EQ(game.LineScore.GetRuns(TSide::Home, inning), home);
  };
  expect(1, nothing, nothing);
  game.Score(0);
  expect(1, 0, nothing);
  game.Score(2);
  expect(1, 0, 2);
  expect(2, nothing, nothing);
  for (int half = 3; half <= 16; ++half) game.Score(0);
  game.Score(1);  // the home team leads and needn't bat any more
  EXPECT_FALSE(game.IsInProgress());
  expect(9, 1, nothing);
  expect(10, nothing, nothing);
  EXPECT_EQ(game.LineScore.GetCaption(), "Final");
}

TEST(LineScore, TheScorerSpeaksWhenThePlayIsOver) {
  const engine::TTestEngine game;
  TLineScore lineScore(game);
  const auto note = [&](TPlayCaption caption, storage::TPosition position = {}) {
    lineScore.Handle({.Kind = TGameEvent::PlayCaption, .Position = position, .Caption = caption});
  };
  lineScore.Handle({TGameEvent::Pitch});
  note(TPlayCaption::Sacrifice);
  note(TPlayCaption::Error, storage::TPosition::Shortstop);
  EXPECT_EQ(lineScore.GetCaption(), "");
  note(TPlayCaption::PlayOver);
  lineScore.Handle({TGameEvent::EndOfPlay});
  EXPECT_EQ(lineScore.GetCaption(), "SAC E 6");
  note(TPlayCaption::Paused);
  EXPECT_EQ(lineScore.GetCaption(), "Paused");
  note(TPlayCaption::Clear);
  EXPECT_EQ(lineScore.GetCaption(), "");
}

}  // namespace
}  // namespace playbyplay
