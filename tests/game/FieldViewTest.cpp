#include <gtest/gtest.h>

#include <QTest>

#include "game/FieldView.h"
#include "tests/game/GameWindow.h"

namespace game {
namespace {

class FieldView : public GameWindow {
protected:
  TFieldView& GetView() { return static_cast<TFieldView&>(*Window->centralWidget()); }

  template <class TPanel>
  QRect GetPlace(int number = 0) {
    return GetView().findChildren<TPanel*>()[number]->geometry();
  }

  // By what is in its lower right corner.
  void Drag(QWidget& panel, QPoint by) {
    QWindow* window = Window->windowHandle();
    const QPoint grip = panel.mapTo(&*Window, panel.rect().bottomRight() - QPoint(15, 15));
    QTest::mousePress(window, Qt::LeftButton, Qt::ControlModifier, grip);
    QTest::mouseMove(window, grip + by);
    QTest::mouseRelease(window, Qt::LeftButton, Qt::ControlModifier, grip + by);
  }
};

TEST_F(FieldView, KeepsItsPartsTogetherAndInsideAWindowOfAnySize) {
  using namespace playbyplay;
  StartGame(storage::TManagerMode::Manual, storage::TManagerMode::Manual);
  for (const auto side : {storage::TSide::Visitors, storage::TSide::Home}) {
    const storage::TTeam& team = *GetEngine().GetLineupCard(side).GetTeam();
    team.GetOrganization().FindTeam(team.GetId())->SetNames("", "West Yarmouth-Hampton Bay", "");
  }
  for (const QSize size : {QSize(1200, 760), QSize(1000, 700), QSize(760, 500)}) {
    Window->resize(size);
    const QRect scores = GetPlace<TScoreboardScores>(), viewer = GetPlace<TScoreboardViewer>();
    const QRect visitors = GetPlace<TScoreboardLineup>(0), home = GetPlace<TScoreboardLineup>(1);
    EXPECT_EQ(visitors.topRight() + QPoint(1, 0), scores.topLeft());
    EXPECT_EQ(scores.topRight() + QPoint(1, 0), home.topLeft());
    EXPECT_EQ(scores.bottomLeft() + QPoint(0, 1), viewer.topLeft());
    EXPECT_EQ(scores.width(), viewer.width());
    EXPECT_TRUE(GetView().rect().contains(visitors | home)) << size.width();
    EXPECT_EQ(GetPlace<TSpeedBarBeginPlay>().bottomRight(), GetView().rect().bottomRight());
    for (const TFielder* label : GetView().findChildren<TFielder*>()) {
      EXPECT_TRUE(label->isHidden() || GetView().rect().contains(label->geometry()))
          << size.width() << ": " << static_cast<int>(label->GetFieldPosition());
    }
  }
}

TEST_F(FieldView, WhatWasMovedStaysThereAlsoOnTheNextEvening) {
  using namespace playbyplay;
  StartGame(storage::TManagerMode::Manual, storage::TManagerMode::Manual);
  Window->resize(1000, 700);
  const QRect scores = GetPlace<TScoreboardScores>(), bar = GetPlace<TSpeedBarBeginPlay>();
  Drag(*GetView().findChild<TScoreboardScores*>(), {-30, 200});
  TPlayButton* impossible = GetView().findChild<TSpeedBarBeginPlay*>()->findChildren<TPlayButton*>().last();
  EXPECT_FALSE(impossible->isEnabled());
  Drag(*impossible, {-300, -100});
  const auto expectMoved = [&] {
    const QPoint rounding(2, 2);  // places are points of the picture
    EXPECT_TRUE(QRect(scores.topLeft() + QPoint(-30, 200) - rounding, QSize(5, 5))
                    .contains(GetPlace<TScoreboardScores>().topLeft()));
    EXPECT_TRUE(QRect(bar.topLeft() + QPoint(-300, -100) - rounding, QSize(5, 5))
                    .contains(GetPlace<TSpeedBarBeginPlay>().topLeft()));
  };
  expectMoved();
  const storage::RFieldLayout layout = GetView().GetFieldOptions().GetLayout();
  GetEngine().SetSpeedOptions({.ConfirmExit = false});
  Window->Choose(engine::TCommand::CancelGame);
  EXPECT_TRUE(Window->close());
  Open();
  EXPECT_EQ(GetView().GetFieldOptions().GetLayout(), layout);
}

}  // namespace
}  // namespace game
