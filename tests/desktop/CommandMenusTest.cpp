#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>

#include "desktop/CommandMenus.h"

namespace desktop {
namespace {

struct TCounterWindow : QMainWindow {
  int Count = 0;
  TCommandMenus Menus{*this};
};

const RMenuRow<TCounterWindow> Rows[] = {
    {"&Count>&Slowly", "&Up", "U", [](TCounterWindow& w) { ++w.Count; }, [](TCounterWindow& w) { return w.Count < 2; },
     [](TCounterWindow& w) { return w.Count == 1; }},
};

TEST(CommandMenus, AskAgainWhenACommandIsChosen) {
  TCounterWindow window;
  window.Menus.AddRows(window, Rows);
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

}  // namespace
}  // namespace desktop
