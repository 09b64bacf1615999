#include <gtest/gtest.h>

#include <QColorDialog>
#include <QTest>
#include <QTimer>

#include "dialogs/lineups/DlgColorsDlgLineup.h"
#include "game/dialogs/DlgColorsViewer.h"
#include "tests/support/TestLeague.h"

namespace game {
namespace {

using storage::MakeColor;
using storage::TColor;

constexpr TColor Black = MakeColor(0, 0, 0), Red = MakeColor(255, 0, 0), Orange = MakeColor(255, 128, 0),
                 Moss = MakeColor(90, 110, 60), Sand = MakeColor(230, 210, 160);

QPoint GetCell(const dialogs::TColorGrid32& grid, int cell) {
  return {cell % 8 * grid.width() / 8 + 5, cell / 8 * grid.height() / 4 + 5};
}

TEST(ColorGrid, IsWalkedByKeysPastEmptyCells) {
  dialogs::TColorGrid32 grid;
  const struct {
    Qt::Key Key;
    int Cell;
  } steps[] = {{Qt::Key_Left, 7}, {Qt::Key_Right, 0}, {Qt::Key_Right, 1}, {Qt::Key_Down, 9}, {Qt::Key_Down, 1},
               {Qt::Key_Up, 9},   {Qt::Key_End, 15},  {Qt::Key_Space, 8}, {Qt::Key_Home, 0}};
  for (const auto& step : steps) {
    QTest::keyClick(&grid, step.Key);
    EXPECT_EQ(grid.GetSelection(), step.Cell) << step.Key;
  }
}

TEST(ColorGrid, TakesAColorByClickOrKey) {
  dialogs::TColorGrid32 grid;
  grid.resize(grid.sizeHint());
  QTest::mouseClick(&grid, Qt::LeftButton, {}, GetCell(grid, 9));
  QTest::mouseClick(&grid, Qt::LeftButton, {}, GetCell(grid, 20));  // which is empty
  EXPECT_EQ(grid.ForegroundColor(), Red);
  QTest::mouseClick(&grid, Qt::RightButton, {}, GetCell(grid, 3));
  EXPECT_EQ(grid.ForegroundColor(), Red);
  QTest::keyClick(&grid, Qt::Key_Home);
  QTest::keyClick(&grid, Qt::Key_F);
  EXPECT_EQ(grid.ForegroundColor(), Black);
}

TEST(ColorGrid, FindsTheNearestColor) {
  dialogs::TColorGrid32 grid;
  EXPECT_EQ(grid.NearestColor(Orange), MakeColor(128, 128, 0));
  dialogs::TColorGrid32::TColors colors = grid.GetColors();
  colors[30] = MakeColor(250, 130, 5);
  grid.SetColors(colors);
  EXPECT_EQ(grid.NearestIndex(Orange), 30);
  colors.fill(TColor::None);
  grid.SetColors(colors);
  EXPECT_EQ(grid.NearestIndex(Orange), dialogs::TColorGrid32::NoCell);
}

TEST(ColorGrid, TakesTheUsersOwnColorsOnce) {
  dialogs::TColorGrid32::TColors colors = dialogs::TColorGrid32().GetColors();
  colors[16] = Moss;
  colors[17] = Sand;
  colors[18] = Orange;
  colors = dialogs::TakeCustomColors(colors, {Orange, Black, Red, Orange});
  EXPECT_EQ(colors[16], Orange);
  EXPECT_EQ(colors[17], TColor::None);
  EXPECT_EQ(colors[18], Orange);  // red is there already, so this one stays
  EXPECT_EQ(colors[19], TColor::None);
}

class ColorDialogs : public testing::Test {
protected:
  void Pick(dialogs::TDlgColorsCommonForm& dialog, int category, int cell) {
    dialog.findChild<QListWidget*>()->setCurrentRow(category);
    auto* grid = dialog.findChild<dialogs::TColorGrid32*>();
    QTest::mouseClick(grid, Qt::LeftButton, {}, GetCell(*grid, cell));
  }
  static void Click(QWidget& dialog, const char* caption) {
    for (auto* button : dialog.findChildren<QPushButton*>()) {
      if (button->text().remove('&') == caption) button->click();
    }
  }

  support::TTestHome FHome;
  storage::TGenericProfile FSettings{FHome / "Settings.ini"};
};

TEST_F(ColorDialogs, GiveACategoryTheColorOfTheGrid) {
  TDlgColorsViewerForm dialog(FSettings, {Moss}, QFont());
  dialog.show();
  const storage::TPalette before = dialog.GetPalette();
  EXPECT_EQ(before[0], Moss);
  EXPECT_EQ(before.size(), 8u);
  auto* grid = dialog.findChild<dialogs::TColorGrid32*>();
  QTest::mouseClick(grid, Qt::LeftButton, {}, GetCell(*grid, 9));
  EXPECT_EQ(dialog.GetPalette(), before);  // for nothing yet

  Pick(dialog, 2, 9);
  EXPECT_EQ(dialog.GetPalette()[2], Red);
  Click(dialog, "Defaults");
  EXPECT_EQ(dialog.GetPalette(), storage::RFieldLayout().GetPalette(storage::TFieldPalette::Viewer));
}

TEST_F(ColorDialogs, TakeTheUsersOwnColorsIntoEmptyPlacesFirst) {
  FSettings.WriteString("COMMON", "CustomPalette", "(90,110,60),(230,210,160),*,*,*,*,*,*,*,*,*,*,*,*,*,*");
  dialogs::TDlgColorsDlgLineupForm dialog(FSettings, {Moss, Sand}, QFont(), QFont());
  dialog.show();
  const auto choose = [&](std::function<void(QColorDialog&)> choice) {
    QTimer::singleShot(0, [choice] {
      auto* colors = qobject_cast<QColorDialog*>(QApplication::activeModalWidget());
      choice(*colors);
      colors->accept();
    });
    Click(dialog, "Custom");
    return FSettings.ReadString("COMMON", "CustomPalette");
  };
  const storage::TPalette before = dialog.GetPalette();
  EXPECT_EQ(choose([](QColorDialog& colors) { colors.setCurrentColor(QColor(255, 128, 0)); }),
            "(90,110,60),(230,210,160),(255,128,0),*,*,*,*,*,*,*,*,*,*,*,*,*");
  EXPECT_EQ(dialog.GetPalette(), before);

  const auto blacken = [](QColorDialog& colors) {
    for (int i = 0; i < 16; ++i) {
      if (colors.customColor(i) == QColor(90, 110, 60)) colors.setCustomColor(i, Qt::black);
    }
  };
  EXPECT_EQ(choose(blacken), "*,(230,210,160),(255,128,0),*,*,*,*,*,*,*,*,*,*,*,*,*");
  EXPECT_EQ(dialog.GetPalette()[0], MakeColor(128, 128, 0));  // the nearest of those that are left
  EXPECT_EQ(dialog.GetPalette()[1], Sand);

  dialog.SetDefaults({Moss});
  Click(dialog, "Defaults");
  EXPECT_EQ(dialog.GetPalette(), dialogs::CompletePalette(storage::TFieldPalette::DlgLineup, {Moss}));
}

}  // namespace
}  // namespace game
