#include <chrono>
#include <gtest/gtest.h>
#include <thread>

#include <QDialog>
#include <QSignalSpy>
#include <QTest>
#include <QTimer>

#include "playbyplay/ui/ScoreboardViewer.h"
#include "playbyplay/ui/SpeedBarBeginPlay.h"
#include "playbyplay/ui/SpeedBarDecisions.h"
#include "tests/engine/TestGame.h"

namespace playbyplay {
namespace {

using engine::RCommandAnswer;
using engine::TCommand;
using engine::TGameEvent;
using std::chrono::milliseconds;

// A window that plays: it runs the commands of the buttons, and its viewer shows lines while it does.
class TPlayingWindow final : public QWidget, private engine::TGameObserver {
public:
  TPlayingWindow() {
    resize(800, 600);
    Bar.resize(Bar.sizeHint());
    Game.SetSpeedOptions({.PlaySpeed = 2});
    Game.SetObserver(this);
    connect(&Bar, &TSpeedBarBeginPlay::CommandChosen, this, &TPlayingWindow::RunCommand);
    RunCommand(TCommand::PlayGame);
    show();
  }

  void RunCommand(TCommand command) {
    ASSERT_FALSE(FIsBusy) << "Two commands at once.";
    FIsBusy = true;
    Game.ExecuteCommand(command);
    FIsBusy = false;
    Bar.show();
    ++Commands;
  }

  // Each click is due before the one before it has done its work.
  void PressWildly() {
    QTimer::singleShot(1, this, &TPlayingWindow::PressWildly);
    const auto buttons = Bar.findChildren<TPlayButton*>();
    if (FIsBusy) ++ClicksDuringACommand;
    QTest::mouseClick(buttons[FRandom.Draw(static_cast<int>(buttons.size()))], Qt::LeftButton);
  }

  engine::TTestEngine Game;
  TSpeedBarBeginPlay Bar{
      [this](TCommand command) { return FIsBusy ? RCommandAnswer() : Game.GetCommandState(command); }, this};
  int Commands = 0, ClicksDuringACommand = 0;

private:
  void Handle(const engine::RGameEvent& event) override {
    for (int i = 0; i < 2 && event.Kind == TGameEvent::OffenseChange; ++i) {
      FLines.push_back({.Text = "A line."});
      FViewer.Handle({TGameEvent::AnnouncerMessage});  // the second one waits, while the buttons are as they were
    }
    FViewer.Handle(event);
    Bar.Handle(event);
  }

  bool FIsBusy = false;
  std::vector<TPlayLine> FLines;
  TScoreboardViewer FViewer{Game, FLines, this};
  platform::TRandom FRandom{1};
};

TEST(SpeedBarBeginPlay, PressedWildlyWhileLinesAreShownItRunsOneCommandAtATime) {
  TPlayingWindow window;
  window.PressWildly();
  EXPECT_TRUE(QTest::qWaitFor([&] { return window.Commands >= 30; }, 60'000));
  EXPECT_GT(window.ClicksDuringACommand, 30);
}

TEST(SpeedBarBeginPlay, StaysInsideTheWindow) {
  QWidget window;
  window.resize(800, 600);
  TSpeedBarBeginPlay bar([](TCommand) { return RCommandAnswer{true}; }, &window);
  bar.resize(bar.sizeHint());
  bar.SetPosition({5000, 5000});
  EXPECT_EQ(bar.geometry().bottomRight(), window.rect().bottomRight());
}

// Each play waits for the fielding side's answer.
class TWaitingGame final : public engine::TTestEngine {
public:
  TWaitingGame() {
    storage::TRules rules = GetRules();
    rules.SkillLevel = 4000;
    SetRules(rules);
    for (const TCommand command : {TCommand::PlayGame, TCommand::Pitch, TCommand::HitAway}) ExecuteCommand(command);
  }

private:
  void RunPlay() override { FGameState = engine::TGameState::DefenseAnswers; }
};

class SpeedBarDecisions : public testing::Test {
protected:
  const TWaitingGame Game;
  TSpeedBarDecisions Bar{Game, TSpeedBarDecisions::TKind::Defense, [](TCommand) { return RCommandAnswer{true}; }};
  QSignalSpy Chosen{&Bar, &TSpeedBarDecisions::CommandChosen};
};

TEST_F(SpeedBarDecisions, EverybodyHasAtLeastTenSecondsThenTheDefaultAnswerIsGiven) {
  Bar.show();
  Bar.ClockTick(milliseconds(9000));
  Bar.hide();
  Bar.show();  // starts again
  Bar.ClockTick(milliseconds(9500));
  EXPECT_EQ(Chosen.size(), 0);
  Bar.ClockTick(milliseconds(500));
  ASSERT_EQ(Chosen.size(), 1);
  EXPECT_EQ(Chosen[0][0].value<TCommand>(), TCommand::DefenseDefault);
  EXPECT_TRUE(Bar.isHidden());
}

TEST_F(SpeedBarDecisions, TheClockGoesOnWhileTheWindowIsHeld) {
  Bar.show();
  Bar.ClockTick(milliseconds(9700));
  EXPECT_EQ(Chosen.size(), 0);
  std::this_thread::sleep_for(milliseconds(300));
  QCoreApplication::processEvents();
  EXPECT_EQ(Chosen.size(), 1);
}

TEST_F(SpeedBarDecisions, TheClockStandsWhileADialogIsOpen) {
  Bar.show();
  Bar.ClockTick(milliseconds(9700));
  QDialog dialog;
  QTimer::singleShot(600, &dialog, &QDialog::accept);
  dialog.exec();
  EXPECT_EQ(Chosen.size(), 0);
  EXPECT_TRUE(Chosen.wait(2000)) << "It goes on afterwards.";
}

}  // namespace
}  // namespace playbyplay
