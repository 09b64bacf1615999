#include <gmock/gmock.h>

#include "storage/season/GameStats.h"

using namespace storage;
using testing::ElementsAre;

namespace {

// He changes places; counting goes on.
void Move(TPlayerStats& player, TPosition position) {
  player.PushStint();
  player.Now.Record.Position = position;
}

TPlayerStats MakeStarter(TPosition position) {
  TPlayerStats player;
  player.Now.BattingEntry = 0;
  player.Now.Record.SlotAtEntry = 9;
  player.Now.Record.Position = position;
  player.Now.Record.Set(TGameFlag::Started);
  return player;
}

}  // namespace

TEST(PlayerStats, TellsTheStartersLineFromHisReturnToTheMound) {
  TPlayerStats pitcher = MakeStarter(TPosition::Pitcher);
  pitcher.Now.Record.OutsPitched = 18;
  Move(pitcher, TPosition::RightField);
  pitcher.Now.Record.Putouts = 2;
  Move(pitcher, TPosition::Pitcher);
  pitcher.Now.Record.Set(TGameFlag::Relieved);
  pitcher.Now.Record.OutsPitched = 21;

  EXPECT_EQ(pitcher.GetStartingStint()->Record.OutsPitched, 18);
  EXPECT_THAT(pitcher.GetPositionsPlayed(), ElementsAre(TPosition::Pitcher, TPosition::RightField));
  EXPECT_EQ(pitcher.StartingPosition(), TPosition::Pitcher);
  EXPECT_EQ(pitcher.PitchingRole(), TPitchingRole::Relief);

  const RPlayerGameRecord last = pitcher.GetStintStatistics(2);
  EXPECT_EQ(last.OutsPitched, 3);
  EXPECT_EQ(last.Putouts, 0);
  EXPECT_EQ(last.Position, TPosition::Pitcher);
  EXPECT_EQ(last.Flags, static_cast<unsigned>(TGameFlag::Relieved));
  EXPECT_EQ(pitcher.GetStintStatistics(0).OutsPitched, 18);
}

TEST(PlayerStats, HasNoStartersLineForAReliever) {
  TPlayerStats reliever;
  reliever.Now.Record.Position = TPosition::Pitcher;
  reliever.Now.Record.Set(TGameFlag::Relieved);
  EXPECT_EQ(reliever.GetStartingStint(), nullptr);
  EXPECT_EQ(reliever.StartingPosition(), TPosition::None);
  EXPECT_EQ(reliever.PitchingRole(), TPitchingRole::Relief);

  reliever.Now.Record.Set(TGameFlag::Relieved, false);
  EXPECT_THROW(reliever.PitchingRole(), std::range_error);
}

TEST(PlayerStats, DropsHoldAndOpenSaveSituationInEveryStint) {
  const struct {
    const char* Marks;
    bool Hold, SaveSituation, BlownSave, Cleared;
  } cases[] = {
      {"hold", true, true, false, true},
      {"open save situation", false, true, false, true},
      {"blown save", false, true, true, false},
  };
  for (const auto& c : cases) {
    TPlayerStats pitcher;
    pitcher.Now.Record.Set(TGameFlag::Hold, c.Hold);
    pitcher.Now.Record.Set(TGameFlag::SaveSituation, c.SaveSituation);
    pitcher.Now.Record.Set(TGameFlag::BlownSave, c.BlownSave);
    Move(pitcher, TPosition::LeftField);
    pitcher.ClearMarksInChain();
    for (const RPlayerGameRecord& record : {pitcher.GetStints().front().Record, pitcher.Now.Record}) {
      EXPECT_FALSE(record.Is(TGameFlag::Hold)) << c.Marks;
      EXPECT_EQ(record.Is(TGameFlag::SaveSituation), !c.Cleared) << c.Marks;
    }
  }
}
