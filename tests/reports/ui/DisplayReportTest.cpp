#include <algorithm>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QAction>
#include <QApplication>
#include <QDialog>
#include <QEventLoop>
#include <QLineEdit>
#include <QPointer>
#include <QScrollBar>
#include <QTest>
#include <QTimer>

#include "reports/ui/DisplayReport.h"
#include "reports/ui/ReportCollection.h"
#include "tests/platform/TestFolder.h"
#include "tests/reports/Sample.h"

namespace reports {
namespace {

TReportShell MakeRosterReport(int players, const char* title = "Roster") {
  TReportShell report(title);
  report.Add(MakeRoster(players));
  return report;
}

TEST(ReportView, ShowsScrollBarsOnlyWhereTheReportIsLarger) {
  TReportView view;
  view.SetReport(MakeRosterReport(20));
  view.show();
  const QSize whole = view.GetReportSize();
  const struct {
    QSize Size;
    bool Across, Down;
  } cases[] = {
      {whole, false, false},
      {whole + QSize(-1, 100), true, false},
      {whole + QSize(100, -1), false, true},
      {whole - QSize(1, 0), true, true},  // the lower bar covers the last rows
      {whole - QSize(0, 1), true, true},
  };
  for (const auto& c : cases) {
    view.resize(c.Size);
    EXPECT_EQ(view.horizontalScrollBar()->maximum() > 0, c.Across) << c.Size.width() - whole.width();
    EXPECT_EQ(view.verticalScrollBar()->maximum() > 0, c.Down) << c.Size.height() - whole.height();
  }
}

TEST(ReportView, KeysScroll) {
  TReportView view;
  view.SetReport(MakeRosterReport(300));
  view.resize(60, 200);
  view.show();
  const QScrollBar *across = view.horizontalScrollBar(), *down = view.verticalScrollBar();
  const int step = across->singleStep(), line = down->singleStep();
  const struct {
    Qt::Key Key;
    Qt::KeyboardModifiers Modifiers;
    int Across, Down;
  } presses[] = {
      {Qt::Key_Down, {}, 0, line},
      {Qt::Key_PageDown, {}, 0, 11 * line},
      {Qt::Key_Up, {}, 0, 10 * line},
      {Qt::Key_PageUp, {}, 0, 0},
      {Qt::Key_End, {}, 0, down->maximum()},
      {Qt::Key_Home, {}, 0, 0},
      {Qt::Key_Right, {}, step, 0},
      {Qt::Key_Right, Qt::ControlModifier, 11 * step, 0},
      {Qt::Key_Left, {}, 10 * step, 0},
      {Qt::Key_Right, Qt::ShiftModifier, across->maximum(), 0},
      {Qt::Key_Left, Qt::ShiftModifier, 0, 0},
  };
  for (const auto& p : presses) {
    QTest::keyClick(&view, p.Key, p.Modifiers);
    EXPECT_EQ(across->value(), p.Across) << p.Key;
    EXPECT_EQ(down->value(), p.Down) << p.Key;
  }
}

TEST(DisplayReport, BuildsItsReportAgainUntilThereIsNone) {
  TReportPrinter printer;
  int builds = 0;
  const auto create = [&]() -> std::optional<TReportShell> {
    if (++builds == 3) return std::nullopt;
    return MakeRosterReport(builds, builds == 1 ? "first" : "second");
  };
  QPointer<TDisplayReportForm> form = new TDisplayReportForm(create, printer, {"&Roster", 0});
  bool isClosed = false;
  QObject::connect(form, &TDisplayReportForm::Closed, [&] { isClosed = true; });
  form->OpenAt(nullptr);
  EXPECT_EQ(form->windowTitle(), "first");
  form->RecreateReport();
  EXPECT_EQ(form->windowTitle(), "second");
  form->RecreateReport();
  EXPECT_TRUE(isClosed);
  EXPECT_TRUE(QTest::qWaitFor([&] { return form.isNull(); }));
}

// While the user thinks about a file's name the game may go on.
TEST(DisplayReport, SavesWhatWasSeenThoughItIsRenewedAndClosedMeanwhile) {
  const platform::TTestFolder folder;
  TReportPrinter printer;
  std::string title = "The third inning";
  const auto create = [&] { return MakeRosterReport(1, title.c_str()); };
  QPointer<TDisplayReportForm> form = new TDisplayReportForm(create, printer, {"&Roster", 0});
  form->OpenAt(nullptr);
  QEventLoop program;
  QTimer::singleShot(0, [&] {
    QTimer::singleShot(0, [&] {
      title = "The fourth inning";
      form->RecreateReport();
      form->close();
    });
    QTimer::singleShot(200, [&] {
      auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
      dialog->findChild<QLineEdit*>()->setText(QString::fromStdString(folder / "report.html"));
      dialog->accept();
    });
    const QList<QAction*> commands = form->actions();
    const auto isForFiles = [](const QAction* command) { return command->text() == "Print to &File"; };
    (*std::ranges::find_if(commands, isForFiles))->trigger();
    program.quit();
  });
  program.exec();
  EXPECT_THAT(folder.GetContent()["report.html"], testing::HasSubstr("third inning"));
  EXPECT_TRUE(QTest::qWaitFor([&] { return form.isNull(); }));
}

TEST(ReportCollection, ListsEveryOpenWindowOfAKeyAndNoneWithoutAReport) {
  TReportPrinter printer;
  TReportCollection windows;
  const auto open = [&](std::optional<TReportShell> report) {
    auto* window = new TDisplayReportForm([report] { return report; }, printer, {});
    windows.Open({1, 1}, window, nullptr);
    return window;
  };
  TDisplayReportForm* first = open(MakeRosterReport(1));
  const TDisplayReportForm* second = open(MakeRosterReport(2));
  open(std::nullopt);
  first->close();
  std::vector<const TDisplayReportForm*> listed;
  windows.ForEach([&](TReportCollection::RKey, TDisplayReportForm& window) { listed.push_back(&window); });
  EXPECT_THAT(listed, testing::ElementsAre(second));
}

TEST(ReportCollection, RaisesAWindowWithItsReportUpToDate) {
  TReportPrinter printer;
  TReportCollection windows;
  std::optional<TReportShell> report = MakeRosterReport(1, "before the game");
  auto* window = new TDisplayReportForm([&] { return report; }, printer, {});
  windows.Open({1, 1}, window, nullptr);
  report = MakeRosterReport(1, "after the game");
  EXPECT_TRUE(windows.Raise({1, 1}));
  EXPECT_EQ(window->windowTitle(), "after the game");
  report.reset();
  EXPECT_FALSE(windows.Raise({1, 1}));
  EXPECT_FALSE(window->isVisible());
}

TEST(ReportCollection, ComesBackWithItsProgramsWindow) {
  TReportPrinter printer;
  TReportCollection windows;
  std::vector<TDisplayReportForm*> reports;
  for (const int subject : {1, 2, 3}) {
    auto* report = new TDisplayReportForm([] { return MakeRosterReport(1); }, printer, {});
    windows.Open({1, subject}, reports.emplace_back(report), nullptr);
  }
  reports[0]->showMinimized();  // by the user
  QWidget program;
  program.showMinimized();
  windows.FollowMinimizing(program);
  EXPECT_TRUE(std::ranges::all_of(reports, &QWidget::isMinimized));
  reports[1]->close();
  program.showNormal();
  windows.FollowMinimizing(program);
  EXPECT_TRUE(reports[0]->isMinimized());
  EXPECT_FALSE(reports[2]->isMinimized());
}

}  // namespace
}  // namespace reports
