#include <gmock/gmock.h>

#include <QFile>
#include <QLineEdit>
#include <QRegularExpression>

#include "desktop/Text.h"
#include "reports/statistics/Catalogue.h"
#include "stats/DlgLeaderBoard.h"
#include "stats/DlgReportSelection.h"
#include "stats/QDBaseReport.h"
#include "stats/StatsApp.h"
#include "tests/midseason/Season.h"
#include "tests/support/Answers.h"
#include "tests/support/ReportText.h"

namespace stats {
namespace {

namespace fs = std::filesystem;
using statistics::TStatId;
using support::TAnswers;
using testing::HasSubstr;

class StatsApp : public testing::Test {
protected:
  explicit StatsApp(int days = 3) : Season(days) {
    Settings.WriteString("Data Disks", "32768", "0,,Halcyon Baseball Union,Halcyon,0");
    Settings.WriteString("COMMON", "DefaultDataDisk", "32768,Halcyon");
    Disks.emplace(Settings);
    Window.emplace(Settings, *Disks, Printer);
    Window->show();
  }

  // Gives the command, and these keys to whatever opens then.
  QString Choose(const QString& item, std::vector<Qt::Key> keys) {
    const TAnswers answers(std::move(keys));
    support::FindAction(*Window, item)->trigger();
    for (int round = 0; round < 3; ++round) QApplication::processEvents();
    return answers.GetText();
  }

  TQDBaseReportForm& Display(TReportKind kind) {
    Window->GetDesk().DisplayReports({GetComponentKey(Season.GetOrganization())}, {{kind}});
    return static_cast<TQDBaseReportForm&>(*Window->GetArea().GetActiveChild());
  }

  std::map<fs::path, fs::file_time_type> ListFiles() const {
    std::map<fs::path, fs::file_time_type> files;
    for (const auto& file : fs::recursive_directory_iterator(Season.GetOrganization().GetDataDisk().GetFolder())) {
      files[file.path()] = file.last_write_time();
    }
    return files;
  }

  midseason::TSeason Season;
  storage::TBaseballProfile Settings;
  std::optional<storage::TDataDiskCollection> Disks;
  reports::TReportPrinter Printer;
  std::optional<TMainStats> Window;
};

TEST_F(StatsApp, ASelectionLeadsToItsReportsAndIntoTheRecentFilesAndWritesNoLeagueFile) {
  const auto files = ListFiles();
  Choose("Open", {Qt::Key_Return, Qt::Key_Escape});
  EXPECT_TRUE(Window->GetStatusLine().UseCurRptEntity().IsEmpty()) << "the selection was given up";
  EXPECT_TRUE(dialogs::ReadRecentFiles().empty());

  Choose("Open", {Qt::Key_Return, Qt::Key_C, Qt::Key_Return, Qt::Key_Return, Qt::Key_Escape});
  ASSERT_EQ(Window->GetArea().GetChildren().size(), 1u) << "the same board twice";
  const std::vector<std::string> text =
      support::GetText(Window->GetArea().GetChildrenOf<TQDBaseReportForm>()[0]->GetForm().GetReport());
  EXPECT_THAT(text[1], HasSubstr("most At Bats"));
  EXPECT_EQ(dialogs::ReadRecentFiles().size(), 1u);
  EXPECT_EQ(ListFiles(), files);

  fs::remove_all(Season.GetOrganization().GetFolder());
  Choose("1 Halcyon", {});
  EXPECT_TRUE(dialogs::ReadRecentFiles().empty());
}

TEST_F(StatsApp, SortingReadsAnewAndKeepsWhatIsShownWhenThatFails) {
  TQDBaseReportForm& report = Display(TReportKind::ClubBatting);
  const auto getText = [&] { return support::GetText(report.GetForm().GetReport()); };
  const std::string totals = getText().back();
  Season.PlayOn();
  Season.AddGameToSeason();
  report.SortBy({TStatId::aidbHR});
  const std::vector<std::string> sorted = getText();
  EXPECT_NE(sorted.back(), totals);

  const fs::path folder = Season.GetOrganization().GetFolder();
  fs::resize_file(platform::FindInAnyCase(folder / "TeamOfP.DAT"), 1500);
  EXPECT_THAT([&] { report.SortBy({TStatId::aidbH}); },
              testing::ThrowsMessage<std::exception>(testing::ContainsRegex("T[Ee][Aa][Mm]O[Ff]P")));
  fs::remove_all(folder);
  EXPECT_THAT([&] { report.SortBy({TStatId::aidbH}); }, testing::ThrowsMessage<std::exception>(HasSubstr("no longer")));
  EXPECT_EQ(getText(), sorted);
  EXPECT_EQ(Window->GetArea().GetChildren().size(), 1u);
}

TEST_F(StatsApp, AReportThatIsAskedForAgainIsMadeAnew) {
  const auto getText = [&] { return support::GetText(Display(TReportKind::Standings).GetForm().GetReport()); };
  const std::vector<std::string> before = getText();
  Season.PlayOn();
  Season.AddGameToSeason();
  EXPECT_NE(getText(), before);
  EXPECT_EQ(Window->GetArea().GetChildren().size(), 1u);
}

TEST_F(StatsApp, ADamagedFileTakesOnlyTheReportsThatNeedItAndTheyAreNamed) {
  const fs::path folder = Season.GetOrganization().GetFolder();
  fs::resize_file(platform::FindInAnyCase(folder / "TeamOfP.DAT"), 1500);
  const TAnswers answers({Qt::Key_Return});
  Window->GetDesk().DisplayReports({GetComponentKey(Season.GetOrganization())},
                                   {{TReportKind::ClubPitching}, {TReportKind::Standings}, {TReportKind::ClubBatting}});
  EXPECT_EQ(Window->GetArea().GetChildren().size(), 1u);
  EXPECT_THAT(answers.GetText().toStdString(),
              testing::ContainsRegex("^2 of 3 reports(.|\n)*T[Ee][Aa][Mm]O[Ff]P(.|\n)*Club Batting Report\n"
                                     "Club Pitching Report$"));
}

TEST(StatisticsHelp, TheGlossaryExplainsEveryHeadingThatABoardCanHave) {
  QFile page(":/help/glossary.html");
  ASSERT_TRUE(page.open(QFile::ReadOnly));
  const QString text = page.readAll();
  for (const TStatId id : GetStatistics(TStatId::aidbG, TStatId::aidstnTeamShutouts)) {
    if (GetLeaderBoardStat(id).AppliesTo == statistics::TAppliesTo::Neither) continue;
    const QString heading = desktop::ToQString(GetStatistic(id).Abbreviation).remove(QRegularExpression("-[sr]$"));
    const QRegularExpression entry("<tr><td>([^<]*, )?" + QRegularExpression::escape(heading) + "[,<]");
    EXPECT_TRUE(heading.isEmpty() || text.contains(entry)) << heading.toStdString();
  }
}

class StatsAppOfANewcomer : public StatsApp {
protected:
  StatsAppOfANewcomer() : StatsApp(0) {}
};

TEST_F(StatsAppOfANewcomer, AnOrganizationWithoutGamesIsRefusedAndThePickerStays) {
  Window->GetPicker().SetLevel(dialogs::TSelectionLevel::Organization);
  Window->GetPicker().show();
  const TAnswers answers({Qt::Key_Return});
  Window->GetPicker().accept();
  EXPECT_THAT(answers.GetText().toStdString(), HasSubstr("No games have been played"));
  EXPECT_TRUE(Window->GetPicker().isVisible());
  EXPECT_EQ(Window->GetPicker().GetComponent(), nullptr);
}

TEST(ReportSelection, DisplayAndPrintWaitForATick) {
  TReportSelectionDlg dialog("", false);
  const auto countButtons = [&] {
    return std::ranges::count_if(dialog.findChildren<QPushButton*>(), [](auto* button) { return button->isEnabled(); });
  };
  const auto before = countButtons();
  dialog.findChildren<QCheckBox*>().last()->click();
  EXPECT_EQ(countButtons(), before + 2);
  EXPECT_EQ(dialog.GetSelection().size(), 1u);
}

TEST(LeaderBoardDialog, GivesAllControlsAsTheyStand) {
  TLeaderBoardDialog dialog("", {.Statistic = TStatId::aidpER9, .Top = 7}, false);
  const auto click = [&](const QString& caption) {
    for (QRadioButton* button : dialog.findChildren<QRadioButton*>()) {
      if (button->text() == caption) button->click();
    }
  };
  EXPECT_EQ(dialog.GetBoard(), (RLeaderBoard{.Statistic = TStatId::aidbAB, .Top = 7}));
  click("Teams");
  click("Team");
  click(" Lowest ");
  EXPECT_EQ(dialog.GetBoard(), (RLeaderBoard{true, false, TBoardCategory::Team, 1, TStatId::aidfDER, 7}));
  click("Players");
  dialog.findChild<QLineEdit*>()->clear();
  EXPECT_EQ(dialog.GetBoard(), (RLeaderBoard{false, false, TBoardCategory::Batting, 1, TStatId::aidbAB, 10}));
}

}  // namespace
}  // namespace stats
