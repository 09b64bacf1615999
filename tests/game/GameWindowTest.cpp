#include <deque>
#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QTest>

#include "game/TavroForm.h"
#include "platform/DataFolder.h"
#include "tests/platform/TestFolder.h"

namespace game {
namespace {

using engine::TGameState;

// Types into whatever has the keyboard: a menu, a dialog or the window. A key that opens a dialog has done its work
// only when that is closed; those behind it are typed there.
class TTypist {
public:
  void Type(std::initializer_list<QKeyCombination> keys) {
    if (FKeys.empty()) Continue();
    FKeys.insert(FKeys.end(), keys);
  }
  bool IsDone() const { return FKeys.empty() && FPresent.empty(); }

private:
  void Continue() {
    QTimer::singleShot(1, [this] { TypeNext(); });
  }

  void TypeNext() {
    QWidget* dialog = QApplication::activeModalWidget();
    const bool isWorking = !FPresent.empty() && (!dialog || FPresent.back().contains(dialog));
    QWidget* receiver = QApplication::activePopupWidget();
    if (!receiver) receiver = dialog ? dialog : QApplication::activeWindow();
    if (!receiver || isWorking || IsButtonDown(*receiver)) return Continue();
    const QKeyCombination key = FKeys.front();
    FKeys.pop_front();
    if (!FKeys.empty()) Continue();
    FPresent.push_back(GetWindows());
    QTest::keyClick(receiver->windowHandle(), key.key(), key.keyboardModifiers());
    FPresent.pop_back();
  }

  static bool IsButtonDown(const QWidget& window) {  // it is for a moment when its key was pressed
    return std::ranges::any_of(window.findChildren<QAbstractButton*>(), &QAbstractButton::isDown);
  }

  static QWidgetList GetWindows() {
    QWidgetList windows = QApplication::topLevelWidgets();
    windows.removeIf([](const QWidget* window) { return !window->isVisible(); });
    return windows;
  }

  std::deque<QKeyCombination> FKeys;
  std::vector<QWidgetList> FPresent;  // the windows when the keys were typed that are still at work
};

// The program on its first evening, with a reader who needs no time.
class GameWindow : public testing::Test {
protected:
  GameWindow() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Installation.ini", "[Folders]\nProgramFolder=" INSTALLATION);
    platform::PrepareDataFolder();
    storage::TBaseballProfile().WriteInteger("BASEBALL", "PlaySpeed", 0);
    FProgram.emplace(1);
    FWindow.emplace(*FProgram);
    FWindow->show();
  }

  engine::TBaseballEngineExecutor& GetEngine() { return FProgram->Engine; }

  void Type(std::initializer_list<QKeyCombination> keys) {
    QApplication::setActiveWindow(&*FWindow);  // as a desktop does it when a dialog is closed
    FTypist.Type(keys);
    ASSERT_TRUE(QTest::qWaitFor([&] { return FTypist.IsDone(); }, 60'000));
  }

private:
  platform::TTestFolder FHome;
  std::optional<TGameProgram> FProgram;
  std::optional<TTavroForm> FWindow;
  TTypist FTypist;
};

TEST_F(GameWindow, AGameIsPlayedWithKeysOnly) {
  // Two teams of the first division, the rules as they are, and a saved lineup for each.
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
        Qt::Key_Down,
        Qt::ALT | Qt::Key_L,
        Qt::Key_L,
        Qt::ALT | Qt::Key_O,
        Qt::SHIFT | Qt::Key_Tab,  // back over Cancel and OK
        Qt::SHIFT | Qt::Key_Tab,
        Qt::SHIFT | Qt::Key_Tab,
        Qt::Key_Down,
        Qt::ALT | Qt::Key_L,
        Qt::Key_L,
        Qt::ALT | Qt::Key_O});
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
}

}  // namespace
}  // namespace game
