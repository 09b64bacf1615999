#include <gtest/gtest.h>

#include <QPointer>
#include <QScrollBar>
#include <QTest>

#include "desktop/Desktop.h"
#include "desktop/HelpWindow.h"
#include "game/reports/GameReports.h"
#include "game/reports/ui/GameReportWindows.h"
#include "reports/ui/ReportWindows.h"
#include "reports/ui/YoltCard.h"
#include "tests/midseason/Season.h"
#include "tests/support/ReportText.h"

namespace game {
namespace {

using storage::TSide;

class GameReportWindows : public testing::Test {
protected:
  static const reports::TReportShell& GetReport(const reports::TDisplayReportForm& form) {
    return form.findChild<reports::TReportView*>()->GetReport();
  }

  midseason::TSeason FSeason{0};
  TReportPrinter FPrinter;
};

TEST_F(GameReportWindows, FollowTheGame) {
  FSeason.PlayOn(3);
  TDisplayReportBoxscoreForm form(FSeason.GetGame(), FPrinter);
  const auto before = support::GetText(GetReport(form));
  const auto ground = GetReport(form).GetBackgroundColor();
  FSeason.PlayOn();
  form.RecreateReport();
  EXPECT_NE(support::GetText(GetReport(form)), before);
  EXPECT_NE(GetReport(form).GetBackgroundColor(), ground);  // the game is over
}

TEST_F(GameReportWindows, ClosePlayersWhoAreGone) {
  FSeason.PlayOn(1);
  const auto& card = FSeason.GetGame().GetLineupCard(TSide::Home);
  storage::TPlayerId player = card.GetPlayer(card.GetSlotPlayer(1))->GetId();
  const QPointer form = new reports::TDisplayReportPlayerForm(
      [&] { return FindPlayer(FSeason.GetGame(), TSide::Home, player); }, FPrinter);
  form->show();
  form->RecreateReport();
  EXPECT_TRUE(form->isVisible());
  player = storage::TPlayerId::None;
  form->RecreateReport();
  EXPECT_FALSE(form->isVisible());
  EXPECT_TRUE(QTest::qWaitFor([&] { return form.isNull(); }));
}

TEST_F(GameReportWindows, ExplainACardOnF1) {
  reports::TfrmYoltCard card(storage::TPlayer(storage::TPlayerId{1}, {}));
  card.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&card));
  QTest::keyClick(&card, Qt::Key_F1);
  desktop::THelpWindow& help = static_cast<desktop::TDesktop*>(qApp)->GetHelp();
  EXPECT_EQ(help.findChild<QTextBrowser*>()->documentTitle(), "Card View");
  help.close();
}

TEST_F(GameReportWindows, ScrollToTheEndOfAScript) {
  FSeason.PlayOn();
  TDisplayReportGameScriptForm form(FSeason.GetGame(), FSeason.GetLines(), TReportGameScript::TMode::Script, 1,
                                    FPrinter);
  form.resize(400, 300);
  form.show();
  form.ScrollToEnd();
  const QScrollBar* bar = form.findChild<reports::TReportView*>()->verticalScrollBar();
  EXPECT_GT(bar->value(), 0);
  EXPECT_EQ(bar->value(), bar->maximum());
}

}  // namespace
}  // namespace game
