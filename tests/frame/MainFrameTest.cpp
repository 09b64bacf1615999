#include <gtest/gtest.h>

#include <QMdiSubWindow>
#include <QScrollBar>
#include <QTextBrowser>

#include "desktop/Desktop.h"
#include "frame/DlgDraftPref.h"
#include "frame/MainFrame.h"
#include "frame/ReportChild.h"
#include "tests/support/Answers.h"
#include "tests/support/TestLeague.h"

namespace frame {
namespace {

class TTestFrame final : public TMainFrame {
public:
  TTestFrame(storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks, reports::TReportPrinter& printer)
      : TMainFrame(platform::TProgram::Editor, settings, disks, printer) {
    AddWindowMenu("C&lose All");
    AddHelpMenu({"&Test", 84, 84, 84});
  }
};

class Frame : public testing::Test {
protected:
  static constexpr int Count = 5, StandingsTopic = 49501;

  Frame() {
    Settings.WriteString("Data Disks", "32768", "0,,Test season,TEST,0");
    storage::TDataDisk disk(Settings.GetDataFolder(), "TEST");
    support::FillWithLeague(disk, Count, 0);
    storage::SaveDataDisk(disk);
    Disks.emplace(Settings);
    Start();
  }

  void Start() {
    Window.emplace(Settings, *Disks, Printer);
    Window->show();
  }

  TChildWindow* Open(int number) {
    const auto build = [this, number]() -> std::optional<reports::TReportShell> {
      if (number == Gone) return std::nullopt;
      reports::TReportShell report("Report " + std::to_string(number));
      for (int line = 0; line < 6; ++line) report.Add(reports::MakeLine(std::string(60, 'n'), reports::Ink));
      return report;
    };
    const auto& team =
        *Disks->GetDataDiskList()[0]->GetOrganizations()[0]->GetTeams()[static_cast<std::size_t>(number)];
    return Window->GetArea().OpenChild(std::to_string(number), [&] {
      return std::make_unique<TReportChild>(
          std::make_unique<reports::TDisplayReportForm>(build, Printer,
                                                        reports::TDisplayReportForm::ROptions{"", StandingsTopic}),
          GetComponentKey(team));
    });
  }

  std::vector<QRect> OpenAll(TWindowDisplay mode) {
    Window->SetPreferences({.ReportDisplay = mode});
    for (int number = 0; number < Count; ++number) Open(number);
    return GetPlaces();
  }

  std::vector<QRect> GetPlaces() {
    std::vector<QRect> places;
    for (const QMdiSubWindow* border : Window->GetArea().subWindowList()) places.push_back(border->geometry());
    return places;
  }

  void Press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    Window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&*Window));
    QTest::keyClick(Window->focusWidget() ? Window->focusWidget() : &*Window, key, modifiers);
    QApplication::processEvents();
  }

  void ChooseInWindowMenu(Qt::Key item) {
    Press(Qt::Key_W, Qt::AltModifier);
    ASSERT_TRUE(QApplication::activePopupWidget());
    QTest::keyClick(QApplication::activePopupWidget(), item);
    QApplication::processEvents();
  }

  QString GetStatus() { return Window->findChild<QLabel*>("selections")->text(); }
  QColor GetGround() { return Window->GetArea().viewport()->grab().toImage().pixelColor(3, 3); }

  support::TTestHome Home;
  storage::TBaseballProfile Settings;
  std::optional<storage::TDataDiskCollection> Disks;
  reports::TReportPrinter Printer;
  std::optional<TTestFrame> Window;
  int Gone = -1;
};

TEST_F(Frame, EachDisplayModePlacesFiveWindows) {
  const QRect area = Window->GetArea().viewport()->rect();
  for (const auto mode : {TWindowDisplay::Standard, TWindowDisplay::Cascaded}) {
    const std::vector<QRect> places = OpenAll(mode);
    for (std::size_t i = 1; i < Count; ++i)
      EXPECT_GT(places[i].top(), places[i - 1].top() + 15) << "a title bar is hidden";
    for (const auto* view : Window->GetArea().findChildren<reports::TReportView*>()) {
      EXPECT_EQ(view->GetReportSize().boundedTo(view->size()), view->GetReportSize());
    }
    ChooseInWindowMenu(Qt::Key_L);
    ASSERT_TRUE(GetPlaces().empty());
  }
  for (const auto mode : {TWindowDisplay::VerticallyTiled, TWindowDisplay::HorizontallyTiled}) {
    QRegion covered;
    for (const QRect& place : OpenAll(mode)) {
      EXPECT_FALSE(covered.intersects(place));
      covered += place;
    }
    EXPECT_EQ(covered, QRegion(area));
    const QSize first = GetPlaces().front().size();
    EXPECT_EQ(first.height() > first.width(), mode == TWindowDisplay::VerticallyTiled);
    ChooseInWindowMenu(Qt::Key_L);
  }
  EXPECT_EQ(OpenAll(TWindowDisplay::FullScreen), std::vector(Count, area));
  ChooseInWindowMenu(Qt::Key_V);
  EXPECT_LT(GetPlaces().front().width(), area.width() / 2);
  ChooseInWindowMenu(Qt::Key_M);
  EXPECT_EQ(GetPlaces().front().bottomLeft(), area.bottomLeft());
  EXPECT_FALSE(Open(1)->parentWidget()->isMinimized());
}

TEST_F(Frame, AWindowThatIsTooNarrowStillShowsItsLastLine) {
  Window->resize(400, 600);
  const auto* view = Open(0)->findChild<reports::TReportView*>();
  EXPECT_GT(view->horizontalScrollBar()->maximum(), 0);
  EXPECT_EQ(view->verticalScrollBar()->maximum(), 0);
}

TEST_F(Frame, KeysHelpAndStatusLineFollowTheActiveWindow) {
  OpenAll(TWindowDisplay::Cascaded);
  const TChildWindow* again = Open(1);
  EXPECT_EQ(again, Window->GetArea().GetActiveChild());
  EXPECT_EQ(GetPlaces().size(), Count);
  EXPECT_TRUE(GetStatus().contains("Nine 2"));
  Press(Qt::Key_F1);
  desktop::THelpWindow& help = static_cast<desktop::TDesktop*>(qApp)->GetHelp();
  EXPECT_EQ(help.findChild<QTextBrowser*>()->documentTitle(), "Standings");
  help.close();

  Press(Qt::Key_F4, Qt::ControlModifier);
  EXPECT_FALSE(Window->GetArea().FindChild("1"));
  EXPECT_TRUE(GetStatus().contains("Nine 5")) << "the one that lay below it";
  EXPECT_EQ(Window->GetArea().subWindowList(QMdiArea::StackingOrder).first()->windowTitle(), "Report 0");
  EXPECT_EQ(QApplication::focusWidget(), Window->GetArea().GetActiveChild()->findChild<reports::TReportView*>());
  Press(Qt::Key_F6, Qt::AltModifier);
  EXPECT_TRUE(GetStatus().contains("Nine 1"));

  Gone = 0;
  Window->GetArea().GetChildrenOf<TReportChild>().front()->GetForm().RecreateReport();
  EXPECT_EQ(GetPlaces().size(), Count - 2) << "no empty window is left";
  EXPECT_EQ(Open(0), nullptr);

  Window->GetArea().activeSubWindow()->showMaximized();
  Press(Qt::Key_F4, Qt::ControlModifier);
  EXPECT_TRUE(Window->GetArea().GetActiveChild()->parentWidget()->isMaximized());
  ChooseInWindowMenu(Qt::Key_L);
  EXPECT_EQ(GetStatus(), "No Selections Made");
}

TEST_F(Frame, CloseAllEndsAtAWindowThatStays) {
  struct TStayingChild final : TChildWindow {
    storage::RComponentKey GetStatusObject() const override { return {}; }
    int GetHelpTopic() const override { return StandingsTopic; }
    void SetScreenFont(const QFont&) override {}
    bool CanClose() override { return false; }
  };
  Open(0);
  Window->GetArea().OpenChild("staying", [] { return std::make_unique<TStayingChild>(); });
  Open(1);
  Window->GetArea().CloseAll();
  EXPECT_TRUE(Window->GetArea().FindChild("0"));
  EXPECT_FALSE(Window->GetArea().FindChild("1"));
}

TEST_F(Frame, PreferencesActAtOnceAndAreBackAfterANewStart) {
  QImage picture(8, 8, QImage::Format_RGB32);
  picture.fill(Qt::magenta);
  const std::string file = Home / "Back.dib";
  ASSERT_TRUE(picture.save(file.c_str(), "BMP"));
  const QColor plain = GetGround();
  const auto* view = Open(0)->findChild<reports::TReportView*>();
  const int width = view->GetReportSize().width();
  const tMDIPreferences chosen = {{"Roboto", 20, 400},
                                  {"Roboto", 8, 700},
                                  file,
                                  TWindowDisplay::FullScreen,
                                  TBackdropDisplay::Tiled,
                                  false,
                                  true,
                                  true};
  Window->SetPreferences(chosen);
  EXPECT_GT(view->GetReportSize().width(), width * 3 / 2);
  Window->setGeometry(40, 50, 600, 400);
  Window->close();
  Start();
  EXPECT_EQ(Window->GetPreferences(), chosen);
  EXPECT_EQ(Window->size(), QSize(600, 400));
  EXPECT_EQ(GetGround(), Qt::magenta);

  Home.Put("Back.dib", "BM damaged");
  Start();
  EXPECT_EQ(GetGround(), plain);
  std::filesystem::remove(file);
  Start();
  EXPECT_EQ(GetGround(), plain);
  TdlgDraftPref dialog(chosen);
  {
    const support::TAnswers refusal({Qt::Key_Return});
    dialog.SetBackdrop("Photo.jpg");
  }
  EXPECT_EQ(dialog.GetPreferences(), chosen);
  dialog.accept();
  EXPECT_EQ(dialog.GetPreferences().MDIBackdrop, "");

  Window->SetPreferences({.SaveOnExit = false});
  Window->close();
  Start();
  EXPECT_FALSE(Window->GetPreferences().SaveOnExit);
  EXPECT_EQ(Window->GetPreferences().Font, chosen.Font) << "nothing else was written";
}

}  // namespace
}  // namespace frame
