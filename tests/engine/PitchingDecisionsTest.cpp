#include <functional>
#include <gtest/gtest.h>

#include "tests/engine/TestGame.h"

namespace engine {

using storage::RPlayerGameRecord;
using storage::TGameFlag;

namespace {

constexpr TSide Visitors = TSide::Visitors, Home = TSide::Home;

// A game told by its line score and its pitchers, without the plays between.
class TToldGame final : public TTestEngine {
public:
  TToldGame() { ExecuteCommand(TCommand::PlayGame); }

  struct RLine {
    int Visitors, Home;
  };
  // The runs of all innings so far. The home team bats in the last one, or the visitors do.
  void Score(const std::vector<RLine>& lines, TSide batting, int outs = 0) {
    FInnings.clear();
    int visitors = 0, home = 0;
    for (const RLine& line : lines) {
      FInnings.emplace_back();
      visitors += line.Visitors;
      home += line.Home;
      FInnings.back().Visitors.Runs = static_cast<std::uint8_t>(line.Visitors);
      FInnings.back().Home.Runs = static_cast<std::uint8_t>(line.Home);
    }
    EditLineupCard(Visitors).EditTeamStats().Totals.Runs = static_cast<std::uint16_t>(visitors);
    EditLineupCard(Home).EditTeamStats().Totals.Runs = static_cast<std::uint16_t>(home);
    FInning = static_cast<int>(lines.size());
    FBattingSide = batting;
    FFieldingSide = storage::Other(batting);
    FOuts = outs;
  }

  void Relieve(int pitcher) { EditLineupCard(FFieldingSide).AssignSlot(10, Pitcher(pitcher), TPosition::Pitcher); }

  // The run that has just scored tied the game, or put the side at bat ahead: so the outcome code tells it.
  void Tie(int pitcher) {
    auto& fielding = EditLineupCard(FFieldingSide);
    fielding.EditPitchers().StarterEligible = false;
    fielding.EditPitchers().WinCandidate = Pitcher(pitcher);
    if (EditRecord(FFieldingSide, Pitcher(pitcher)).Is(TGameFlag::SaveSituation)) {
      EditRecord(FFieldingSide, Pitcher(pitcher)).Set(TGameFlag::BlownSave);
    }
  }
  void FallBehind(int pitcher) { EditLineupCard(FFieldingSide).EditPitchers().LossCandidate = Pitcher(pitcher); }

  void Pitched(TSide side, int pitcher, int outs, int runs = 0) {
    RPlayerGameRecord& record = EditRecord(side, Pitcher(pitcher));
    record.OutsPitched = static_cast<std::uint8_t>(outs);
    record.RunsAllowed = record.EarnedRuns = record.HitsAllowed[0] = static_cast<std::uint8_t>(runs);
    record.BattersFaced = static_cast<std::uint8_t>(outs + runs);
  }

  void Call() { FGameEnd = TGameEnd::Called; }
  void Forfeit(TSide winner) {
    FForfeit = true;
    FForfeitWinner = winner;
  }

  void Finish() {
    FGameOverPending = true;
    FGameState = TGameState::EndOfInning;
    ExecuteCommand(TCommand::StatisticsProgram);  // any command makes the steps go on
  }

  bool Has(TSide side, int pitcher, TGameFlag flag) { return EditRecord(side, Pitcher(pitcher)).Is(flag); }
};

constexpr int Nobody = -1;

struct RStory {
  const char* Name;
  std::function<void(TToldGame&)> Tell;
  TGameStatus Status;
  int Win, Loss, Save;  // pitchers of the winning and of the losing side
};

const RStory Stories[] = {
    {"the starters go all the way",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 27);
       game.Pitched(Visitors, 0, 24, 1);
       game.FallBehind(0);
       game.Score({{0, 0}, {0, 0}, {0, 1}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Finish();
       EXPECT_TRUE(game.Has(Home, 0, TGameFlag::CompleteGame) && game.Has(Home, 0, TGameFlag::Shutout));
       EXPECT_TRUE(game.Has(Visitors, 0, TGameFlag::CompleteGame) && !game.Has(Visitors, 0, TGameFlag::Shutout));
     },
     TGameStatus::Final, 0, 0, Nobody},

    {"a lead is handed on and kept",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 21, 1);
       game.Score({{1, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Relieve(1);
       game.Pitched(Home, 1, 3);
       game.Score({{1, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Relieve(2);
       game.Pitched(Home, 2, 3);
       game.Finish();
       EXPECT_TRUE(game.Has(Home, 1, TGameFlag::Hold));
       EXPECT_TRUE(game.Has(Home, 0, TGameFlag::QualityStart) && !game.Has(Home, 0, TGameFlag::CompleteGame));
     },
     TGameStatus::Final, 0, 0, 2},

    {"the starter leaves an out too early",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 14, 1);
       game.Score({{1, 8}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors, 2);
       game.Relieve(1);
       game.Pitched(Home, 1, 13);
       game.Score({{1, 8}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Finish();
     },
     TGameStatus::Final, 1, 0, Nobody},

    {"rain after five innings: four are enough for the starter",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 12, 1);
       game.Score({{1, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Relieve(1);
       game.Pitched(Home, 1, 3);
       game.Score({{1, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Call();
       game.Finish();
     },
     TGameStatus::Called, 0, 0, Nobody},

    {"a save is blown, and the last of the ninth wins the game for him who blew it",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 24, 1);
       game.Score({{1, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Relieve(1);
       game.Tie(1);
       game.Pitched(Home, 1, 3, 1);
       game.Score({{1, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {1, 0}}, Home);
       game.Relieve(3);
       game.FallBehind(3);
       game.Score({{1, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {1, 1}}, Home);
       game.Finish();
       EXPECT_TRUE(game.Has(Home, 1, TGameFlag::BlownSave) && !game.Has(Home, 1, TGameFlag::Save));
     },
     TGameStatus::Final, 1, 3, Nobody},

    {"the runner who wins the game had been left by the starter",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 27, 2);
       game.Pitched(Visitors, 0, 24, 3);
       game.Score({{2, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Relieve(1);
       game.FallBehind(0);
       game.Score({{2, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 1}}, Home);
       game.Finish();
     },
     TGameStatus::Final, 0, 0, Nobody},

    {"three innings don't save a large lead",
     [](TToldGame& game) {
       game.Pitched(Visitors, 0, 18);
       game.Score({{9, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home, 1);
       game.Relieve(1);
       game.Pitched(Visitors, 1, 9);
       game.Score({{9, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Finish();
     },
     TGameStatus::Final, 0, 0, Nobody},

    {"more than three innings save any lead",
     [](TToldGame& game) {
       game.Pitched(Visitors, 0, 15);
       game.Score({{9, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Relieve(1);
       game.Pitched(Visitors, 1, 12);
       game.Score({{9, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Finish();
       EXPECT_TRUE(game.Has(Visitors, 1, TGameFlag::SaveSituation));
     },
     TGameStatus::Final, 0, 0, 1},

    {"a reliever who was hit hard hands the win to a better one",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 15, 3);
       game.Score({{3, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Relieve(1);
       game.Pitched(Home, 1, 1, 4);
       game.Score({{3, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {4, 6}, {0, 0}}, Visitors);
       game.Relieve(2);
       game.Pitched(Home, 2, 9);
       game.Score({{3, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {4, 6}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Finish();
     },
     TGameStatus::Final, 2, 0, Nobody},

    {"a reliever keeps the win in spite of two runs, for the game was close",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 12);
       game.Score({{0, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Relieve(1);
       game.Pitched(Home, 1, 3, 2);
       game.Score({{0, 3}, {0, 0}, {0, 0}, {0, 0}, {2, 0}, {0, 0}}, Visitors);
       game.Relieve(2);
       game.Pitched(Home, 2, 12);
       game.Score({{0, 3}, {0, 0}, {0, 0}, {0, 0}, {2, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Visitors);
       game.Finish();
     },
     TGameStatus::Final, 1, 0, 2},

    {"a side forfeits while it leads",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 21, 5);
       game.Score({{5, 2}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Forfeit(Home);
       game.Finish();
       EXPECT_EQ(game.GetRuns(Home), 9);
       EXPECT_EQ(game.GetRuns(Visitors), 0);
     },
     TGameStatus::Forfeit, Nobody, Nobody, Nobody},

    {"a side forfeits while it is behind",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 21, 2);
       game.Score({{2, 5}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Forfeit(Home);
       game.Finish();
       EXPECT_EQ(game.GetRuns(Home), 5);
     },
     TGameStatus::Forfeit, 0, 0, Nobody},

    {"a side forfeits before the game counts",
     [](TToldGame& game) {
       game.Pitched(Home, 0, 9);
       game.Score({{0, 5}, {0, 0}, {0, 0}}, Home);
       game.Forfeit(Home);
       game.Finish();
       EXPECT_EQ(game.GetRuns(Home), 5);
     },
     TGameStatus::EarlyForfeit, Nobody, Nobody, Nobody},

    {"a side forfeits in the fifth while it leads: nine runs don't make it a regulation game",
     [](TToldGame& game) {
       game.Score({{5, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Forfeit(Home);
       game.Finish();
       EXPECT_EQ(game.GetRuns(Home), 9);
     },
     TGameStatus::EarlyForfeit, Nobody, Nobody, Nobody},

    {"rain ends a tie",
     [](TToldGame& game) {
       game.Score({{1, 1}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}, Home);
       game.Call();
       game.Finish();
     },
     TGameStatus::Tie, Nobody, Nobody, Nobody},
};

TEST(PitchersOfRecord, FollowFromHowTheGameWent) {
  const auto getId = [](int pitcher) {
    return pitcher == Nobody ? storage::TPlayerId::None : static_cast<storage::TPlayerId>(ToInt(Pitcher(pitcher)) + 1);
  };
  for (const RStory& story : Stories) {
    SCOPED_TRACE(story.Name);
    TToldGame game;
    story.Tell(game);
    const storage::RGameResult result = game.GetGameResult();
    EXPECT_EQ(result.Status, story.Status);
    EXPECT_EQ(result.WinningPitcher, getId(story.Win));
    EXPECT_EQ(result.LosingPitcher, getId(story.Loss));
    EXPECT_EQ(result.SavePitcher, getId(story.Save));
  }
}

}  // namespace
}  // namespace engine
