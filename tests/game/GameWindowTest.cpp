#include <gtest/gtest.h>

#include <QTest>

#include "game/TavroForm.h"
#include "platform/DataFolder.h"
#include "storage/Profile.h"
#include "tests/platform/TestFolder.h"

namespace game {
namespace {

using engine::TGameState;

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
    QApplication::setActiveWindow(&*FWindow);
  }

  engine::TBaseballEngineExecutor& GetEngine() { return FProgram->Engine; }

  // Keys go to the open menu or dialog, else to the window.
  void Press(int key, Qt::KeyboardModifiers modifiers = {}) {
    QWidget* receiver = QApplication::activePopupWidget();
    if (!receiver) receiver = QApplication::activeWindow();
    ASSERT_TRUE(receiver);
    QTest::keyClick(receiver->windowHandle(), static_cast<Qt::Key>(key), modifiers);
  }

private:
  platform::TTestFolder FHome;
  std::optional<TGameProgram> FProgram;
  std::optional<TTavroForm> FWindow;
};

TEST_F(GameWindow, AGameIsPlayedWithKeysOnly) {
  Press(Qt::Key_P, Qt::AltModifier);
  Press(Qt::Key_G);
  for (int keys = 0; GetEngine().GetState() != TGameState::GameOver; ++keys) {
    ASSERT_LT(keys, 2000);
    switch (GetEngine().GetState()) {
      case TGameState::DefenseDecides:
        Press(Qt::Key_P);
        break;
      case TGameState::OffenseDecides:
        Press(Qt::Key_Return);
        break;
      case TGameState::DefenseAnswers:
      case TGameState::OffenseAnswers:
        Press(Qt::Key_1);
        break;
      default:
        FAIL() << "The game waits for something else.";
    }
  }
  EXPECT_EQ(GetEngine().GetGameStatus(), engine::TGameStatus::Final);
}

}  // namespace
}  // namespace game
