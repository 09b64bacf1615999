#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QTest>
#include <QTimer>

#include "desktop/CommandMenus.h"
#include "desktop/DlgBBCommon.h"

namespace desktop {
namespace {

struct TCounterWindow : QMainWindow {
  int Count = 0;
  TCommandMenus Menus{*this};
};

TEST(CommandMenus, AskAgainWhenACommandIsChosen) {
  TCounterWindow window;
  window.Menus.Add({.Menu = "&Count>&Slowly",
                    .Caption = "&Up",
                    .Key = "U",
                    .Act = [&] { ++window.Count; },
                    .IsPossible = [&] { return window.Count < 2; },
                    .IsChecked = [&] { return window.Count == 1; }});
  QAction* up = window.Menus.GetMenu("&Count").actions().at(0)->menu()->actions().at(0);
  QDialog dialog;
  dialog.setModal(true);
  dialog.show();
  up->trigger();
  QApplication::processEvents();
  EXPECT_EQ(window.Count, 0);
  EXPECT_FALSE(up->isChecked());

  dialog.close();
  for (int i = 0; i < 3; ++i) up->trigger();  // quicker than the window
  QApplication::processEvents();
  EXPECT_EQ(window.Count, 2);
  EXPECT_FALSE(up->isEnabled());
}

TEST(CommandMenus, WaitUntilTheAnswerOfADialogIsTaken) {
  TCounterWindow window;
  int answer = 0, seen = 0;
  QAction* command = window.Menus.Add({.Menu = "&Count", .Caption = "&Read", .Act = [&] { seen = answer; }});
  TDlgBBCommonForm dialog;
  QTimer::singleShot(0, [&] {  // both in one turn of the event loop
    dialog.accept();
    command->trigger();
    QApplication::sendPostedEvents();
  });
  answer = dialog.exec();
  EXPECT_TRUE(QTest::qWaitFor([&] { return seen == QDialog::Accepted; }));
}

}  // namespace
}  // namespace desktop
