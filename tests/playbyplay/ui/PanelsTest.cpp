#include <gtest/gtest.h>

#include <QSignalSpy>
#include <QTest>

#include "playbyplay/ui/Fielder.h"
#include "playbyplay/ui/ScoreboardLineup.h"
#include "playbyplay/ui/ScoreboardScores.h"
#include "tests/engine/PlayedGame.h"

namespace playbyplay {
namespace {

using engine::TSide;
using storage::tFOFieldPosition;
using storage::tFOPositionAlignment;
using storage::tFOScoreboardMode;

class Panels : public testing::Test {
protected:
  Panels() { Window.resize(800, 600); }

  // From the panel's corner, 30 to the right and 20 down.
  static void Drag(QWidget& panel, Qt::KeyboardModifiers keys) {
    QTest::mousePress(&panel, Qt::LeftButton, keys, {5, 5});
    const QPoint end = panel.mapToGlobal(QPoint(35, 25));
    QMouseEvent move(QEvent::MouseMove, QPointF(35, 25), end, Qt::NoButton, Qt::LeftButton, keys);
    QApplication::sendEvent(&panel, &move);
    QTest::mouseRelease(&panel, Qt::LeftButton, keys, {35, 25});
  }

  engine::TTestEngine Game;
  QWidget Window;
};

TEST_F(Panels, CtrlAndTheLeftButtonMoveThePanelOrItsGroup) {
  TScoreboardScores panel(Game, &Window);
  QSignalSpy moves(&panel, &TScoreboardScores::EndMove);
  const QRect group(10, 10, 400, 100);
  const struct {
    const char* Case;
    tFOScoreboardMode Mode;
    bool HasGroup;
    Qt::KeyboardModifiers Keys;
    QPoint Panel;                // where it is then
    std::optional<QRect> Frame;  // where the frame was let go
  } cases[] = {
      {"floating", tFOScoreboardMode::fosbFloating, true, Qt::ControlModifier, {130, 120}, QRect(130, 120, 200, 50)},
      {"grouped", tFOScoreboardMode::fosbGrouped, true, Qt::ControlModifier, {100, 100}, group.translated(30, 20)},
      {"without a group", tFOScoreboardMode::fosbGrouped, false, Qt::ControlModifier, {100, 100}, {}},
      {"without Ctrl", tFOScoreboardMode::fosbFloating, true, Qt::NoModifier, {100, 100}, {}},
  };
  for (const auto& c : cases) {
    panel.setGeometry(100, 100, 200, 50);
    panel.SetSBMode(c.Mode);
    panel.OnGetGroupRect = c.HasGroup ? [group] { return group; } : std::function<QRect()>();
    moves.clear();
    Drag(panel, c.Keys);
    EXPECT_EQ(panel.pos(), c.Panel) << c.Case;
    ASSERT_EQ(moves.size(), c.Frame ? 1 : 0) << c.Case;
    if (c.Frame) {
      EXPECT_EQ(moves[0][0].toRect(), *c.Frame) << c.Case;
    }
  }
}

TEST_F(Panels, ALineScoreWithRoomForNineInningsShowsTheLastNine) {
  Game.ExecuteCommand(engine::TCommand::PlayGame);
  while (Game.GetInning() < 12) Game.PlayOneCommand();
  TScoreboardScores panel(Game, &Window);
  const int column = panel.fontMetrics().horizontalAdvance("000");
  panel.resize(panel.sizeHint());
  while (panel.GetFirstInning() < 4) panel.resize(panel.width() - 1, panel.height());
  panel.resize(panel.width() - column, panel.height());
  EXPECT_EQ(panel.GetFirstInning(), 5);
}

TEST_F(Panels, ADoubleClickInABattingOrderAsksForThePlayer) {
  TScoreboardLineup panel(Game, TSide::Home, &Window);
  panel.resize(panel.sizeHint());
  QSignalSpy requests(&panel, &TScoreboardLineup::ReportRequested);
  const int row = panel.fontMetrics().height();
  QTest::mouseDClick(&panel, Qt::LeftButton, {}, {50, 8 + row / 2});  // the banner
  EXPECT_EQ(requests.size(), 0);
  QTest::mouseDClick(&panel, Qt::LeftButton, {}, {50, 8 + 3 * row + row / 2});
  ASSERT_EQ(requests.size(), 1);
  EXPECT_EQ(requests[0][0].value<TSide>(), TSide::Home);
  EXPECT_EQ(requests[0][1].value<storage::TRosterIndex>(), engine::Batter(2));
}

TEST_F(Panels, ALabelHangsOnItsPointAndTheBatterStandsOnHisSideOfThePlate) {
  const engine::TTables tables = engine::MakePlayTables("");
  engine::TPlayedGame game(tables);
  game.Start({.Batting = TSide::Home});
  const QPoint point(400, 300);
  const auto place = [&](TFielder& label) {
    label.SetAnchor(point);
    label.SetAlignment(tFOPositionAlignment::alignCenter, tFOPositionAlignment::alignRight);
    label.UpdateDisplay();
  };
  TFielder shortstop(game, tFOFieldPosition::foShortStop, &Window);
  place(shortstop);
  EXPECT_LE(std::abs(shortstop.geometry().center().x() - point.x()), 1);
  EXPECT_EQ(shortstop.geometry().bottom() + 1, point.y());

  TFielder batter(game, tFOFieldPosition::foBatter, &Window);
  place(batter);
  EXPECT_EQ(batter.geometry().right() + 1, point.x());
  game.ChangeCard(TSide::Home, engine::Batter(0), [](auto& card) { card.Bats = storage::THand::Left; });
  batter.UpdateDisplay();
  EXPECT_EQ(batter.geometry().left(), point.x());

  batter.SetAnchor({Window.width() - 5, 300});
  game.ChangeCard(TSide::Home, engine::Batter(0), [](auto& card) { card.LastName = "Wojciechowskiwm"; });
  batter.UpdateDisplay();
  EXPECT_EQ(batter.geometry().right() + 1, Window.width()) << "The name is cut off.";

  TFielder runner(game, tFOFieldPosition::foFirstBaseRunner, &Window);
  place(runner);
  EXPECT_TRUE(runner.isHidden()) << "Nobody is on first.";
}

}  // namespace
}  // namespace playbyplay
