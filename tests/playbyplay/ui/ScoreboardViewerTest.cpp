#include <deque>
#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QSignalSpy>
#include <QTest>
#include <QWindow>

#include "playbyplay/ui/ScoreboardViewer.h"
#include "tests/engine/TestGame.h"

namespace playbyplay {
namespace {

using engine::TGameEvent;
using engine::TSide;

constexpr std::uint16_t Forever = 60'000;
constexpr int Soon = 10'000;  // however busy the machine is

class ScoreboardViewer : public testing::Test {
protected:
  ScoreboardViewer() {
    Window.resize(600, 200);
    Window.show();
  }

  void SetPlaySpeed(std::uint16_t milliseconds) { Game.SetSpeedOptions({.PlaySpeed = milliseconds}); }

  // For how many milliseconds the game was kept waiting.
  qint64 Announce(const TPlayLine& line = {.Text = "The pitch."}) {
    Lines.push_back(line);
    QElapsedTimer timer;
    timer.start();
    Viewer.Handle({.Kind = TGameEvent::AnnouncerMessage, .Value = static_cast<int>(Lines.size())});
    return timer.elapsed();
  }

  engine::TTestEngine Game;
  std::vector<TPlayLine> Lines;
  QWidget Window;
  TScoreboardViewer Viewer{Game, Lines, &Window};
};

TEST_F(ScoreboardViewer, ALineWaitsUntilTheOneBeforeHasBeenRead) {
  SetPlaySpeed(50);
  Announce();
  EXPECT_GE(Announce(), 49);
  Viewer.Handle({.Kind = TGameEvent::Pause, .Value = 3});
  EXPECT_GE(Announce(), 199) << "Pauses add up.";

  SetPlaySpeed(Forever);
  EXPECT_GE(Announce(), 49);
  EXPECT_LT(Announce({.Side = TSide::Home, .IsDecision = true}), Soon) << "Decisions keep nobody waiting.";
}

TEST_F(ScoreboardViewer, WithoutSpeedNothingWaits) {
  SetPlaySpeed(0);
  for (int i = 0; i < 20; ++i) EXPECT_LT(Announce(), Soon);
  Viewer.Handle({.Kind = TGameEvent::Pause, .Code = 1, .Value = Forever});
  Viewer.Handle({TGameEvent::GameOver});
}

TEST_F(ScoreboardViewer, HearsTheUserDuringAWaitAndTellsAfterIt) {
  const struct {
    const char* Action;
    std::function<void()> Act;
    int Interruptions;
  } cases[] = {
      {"space bar", [&] { QTest::keyClick(Window.windowHandle(), Qt::Key_Space); }, 1},
      {"another key", [&] { QTest::keyClick(Window.windowHandle(), Qt::Key_P); }, 0},
      {"click",
       [&] {
         QTest::mouseClick(Window.windowHandle(), Qt::LeftButton, {}, {300, 150});
       },
       1},
      {"right click",
       [&] {
         QTest::mouseClick(Window.windowHandle(), Qt::RightButton, {}, {300, 150});
       },
       0},
  };
  SetPlaySpeed(100);
  for (const auto& c : cases) {
    QSignalSpy interrupted(&Viewer, &TScoreboardViewer::Interrupted);
    Announce();
    QTimer::singleShot(0, &Window, [&] {
      c.Act();
      EXPECT_EQ(interrupted.size(), 0) << c.Action;
    });
    EXPECT_GE(Announce(), 99) << c.Action;
    EXPECT_EQ(interrupted.size(), c.Interruptions) << c.Action;
  }
}

// The engine is in the middle of a step: its window must outlive it.
TEST_F(ScoreboardViewer, TheWindowClosesWhenTheGameLetsGoOfIt) {
  SetPlaySpeed(100);
  Announce();
  QTimer::singleShot(0, &Window, [&] { EXPECT_FALSE(Window.close()); });
  Announce();
  EXPECT_TRUE(Window.isVisible());
  EXPECT_TRUE(QTest::qWaitFor([&] { return !Window.isVisible(); }));
}

TEST_F(ScoreboardViewer, AProgramThatEndsWaitsForNothing) {
  SetPlaySpeed(Forever);
  QTimer::singleShot(0, &Window, [&] {
    Announce();
    QTimer::singleShot(0, &Window, [] { QCoreApplication::exit(); });
    EXPECT_LT(Announce(), Soon);
    EXPECT_LT(Announce(), Soon);
    Viewer.Handle({TGameEvent::GameOver});
  });
  QCoreApplication::exec();
}

class TTestVoice final : public TAnnouncerVoice {
public:
  void Say(int, std::function<void()> onDone) override { Spoken.push_back(std::move(onDone)); }
  void Pause(int, std::function<void()> onDone) override { Spoken.push_back(std::move(onDone)); }

  void Finish() {
    const auto onDone = std::move(Spoken.front());
    Spoken.pop_front();
    onDone();
  }

  std::deque<std::function<void()>> Spoken;
};

TEST_F(ScoreboardViewer, WithAVoiceTheGameIsOneLineAheadOfIt) {
  TTestVoice voice;
  Viewer.SetVoice(&voice);
  EXPECT_LT(Announce(), Soon);
  for (int line = 2; line < 5; ++line) {
    QTimer::singleShot(20, &Window, [&] { voice.Finish(); });
    EXPECT_GE(Announce(), 19) << "Line " << line << " overtook the voice.";
    EXPECT_EQ(voice.Spoken.size(), 1u);
  }
  while (!voice.Spoken.empty()) voice.Finish();
}

}  // namespace
}  // namespace playbyplay
