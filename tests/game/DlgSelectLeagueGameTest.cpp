#include <gtest/gtest.h>

#include <QTest>

#include "game/dialogs/DlgSelectLeagueGame.h"
#include "storage/season/Schedule.h"

namespace game {
namespace {

TEST(DlgSelectLeagueGame, ReturnTakesNoGameBeforeOneIsChosen) {
  storage::TGameListCollection games;
  games.Games.resize(2);
  TDlgSelectLeagueGameForm dialog(games, nullptr);
  dialog.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
  QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
  EXPECT_TRUE(dialog.isVisible());
  QTest::keyClick(dialog.focusWidget(), Qt::Key_Down);
  QTest::keyClick(dialog.focusWidget(), Qt::Key_Return);
  EXPECT_FALSE(dialog.isVisible());
  EXPECT_EQ(dialog.GetChosenIndex(), 0);
}

}  // namespace
}  // namespace game
