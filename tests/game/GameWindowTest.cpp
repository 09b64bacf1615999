#include <QElapsedTimer>
#include <QMessageBox>

#include "dialogs/DlgEndOfGame.h"
#include "tests/game/GameWindow.h"

namespace game {
namespace {

using engine::TCommand;
using engine::TGameState;
using storage::TManagerMode;

// Closes the dialogs of one kind whenever they open, as with the Escape key.
template <class TDialog>
class TCloser {
public:
  TCloser() {
    QObject::connect(&FTimer, &QTimer::timeout, [this] {
      auto* dialog = qobject_cast<TDialog*>(QApplication::activeModalWidget());
      if (!dialog) return;
      ++Closed;
      dialog->reject();
    });
    FTimer.start(0);
  }

  int Closed = 0;

private:
  QTimer FTimer;
};

TEST_F(GameWindow, AGameIsPlayedWithKeysOnly) {
  // Two teams of the first division, the rules as they are, and a saved lineup for each: their list stands before OK
  // and Cancel.
  Type({Qt::ALT | Qt::Key_P,
        Qt::Key_G,
        Qt::Key_Down,
        Qt::Key_Down,
        Qt::ALT | Qt::Key_V,
        Qt::Key_Down,
        Qt::Key_Tab,
        Qt::Key_Tab,
        Qt::Key_Down,
        Qt::Key_Return,
        Qt::Key_Return,
        Qt::SHIFT | Qt::Key_Tab,  // back over Cancel and OK
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::Key_Down,
        Qt::ALT | Qt::Key_L,
        Qt::Key_L,
        Qt::ALT | Qt::Key_O,
        Qt::SHIFT | Qt::Key_Tab,  // back over Cancel and OK
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::Key_Down,
        Qt::ALT | Qt::Key_L,
        Qt::Key_L,
        Qt::ALT | Qt::Key_O});
  const TCloser<dialogs::TDlgEndOfGameForm> end;
  for (int keys = 0; GetEngine().GetState() != TGameState::GameOver; ++keys) {
    ASSERT_LT(keys, 2000);
    switch (GetEngine().GetState()) {
      case TGameState::DefenseDecides:
        Type({Qt::Key_P});
        break;
      case TGameState::OffenseDecides:
        Type({Qt::Key_Return});
        break;
      case TGameState::DefenseAnswers:
      case TGameState::OffenseAnswers:
        Type({Qt::Key_1});
        break;
      default:
        FAIL() << "The game waits for something else.";
    }
  }
  EXPECT_EQ(GetEngine().GetGameStatus(), engine::TGameStatus::Final);
  EXPECT_EQ(end.Closed, 1);
}

TEST_F(GameWindow, TwoComputerManagersPlayAGameInOneCommandWhileTheWindowLives) {
  const TCloser<dialogs::TDlgEndOfGameForm> end;
  GetEngine().SetSpeedOptions({.PlaySpeed = 1});
  int ticks = 0;
  QTimer clock;
  QObject::connect(&clock, &QTimer::timeout, [&] { ++ticks; });
  clock.start(100);
  QElapsedTimer elapsed;
  elapsed.start();
  StartGame(TManagerMode::Auto, TManagerMode::Auto);
  EXPECT_EQ(GetEngine().GetState(), TGameState::GameOver);
  EXPECT_GT(ticks, elapsed.elapsed() / 200);
  EXPECT_GT(ticks, 2);
}

TEST_F(GameWindow, TheSpaceBarPausesAndResumesAGameBetweenComputerManagers) {
  const TCloser<dialogs::TDlgEndOfGameForm> end;
  GetEngine().SetSpeedOptions({.PlaySpeed = 5});
  QTimer::singleShot(200, [&] { QTest::keyClick(Window->windowHandle(), Qt::Key_Space); });
  StartGame(TManagerMode::Auto, TManagerMode::Auto);
  ASSERT_EQ(GetEngine().GetState(), TGameState::Paused);
  GetEngine().SetSpeedOptions({.PlaySpeed = 0});
  Type({Qt::Key_Space});
  EXPECT_EQ(GetEngine().GetState(), TGameState::GameOver);
}

TEST_F(GameWindow, ClosedAtAnyMomentOfAGameItStaysUntilThatIsCancelled) {
  GetEngine().SetSpeedOptions({.PlaySpeed = 2, .ConfirmExit = false});
  for (const int moment : {0, 1, 5, 20, 100, 500}) {
    const TCloser<QMessageBox> warning;
    int turns = 0;  // of the window's loop since the game began
    QTimer user;
    QObject::connect(&user, &QTimer::timeout, [&] {
      if (GetEngine().IsInProgress() && turns++ == moment) Window->windowHandle()->close();
    });
    user.start(0);
    StartGame(TManagerMode::Auto, TManagerMode::Auto);
    ASSERT_TRUE(QTest::qWaitFor([&] { return warning.Closed > 0; })) << moment;
    EXPECT_TRUE(Window->isVisible()) << moment;
    Window->Choose(TCommand::CancelGame);
    Window->Choose(TCommand::CancelGame);  // puts the cancelled game away
  }
  EXPECT_TRUE(Window->close());
}

}  // namespace
}  // namespace game
