#include <gtest/gtest.h>

#include "game/dialogs/DlgEndOfGameInSeries.h"
#include "game/dialogs/DlgSeriesAndEndOfGame.h"

namespace game {
namespace {

class EndOfGame : public testing::Test {
protected:
  REndOfGameActions MakeActions() {
    const auto note = [this](const char* what) {
      return [this, what] {
        FDone << what;
        return true;
      };
    };
    return {.CanSaveStatistics = [this] { return !FDone.contains("save"); },
            .OnSaveStatistics = note("save"),
            .OnPrintBoxscore = note("boxscore"),
            .OnPrintBoxscoreToFile = note("boxscore file"),
            .OnPrintScript = note("script"),
            .OnPrintScriptToFile = note("script file")};
  }
  static void Click(QWidget& dialog, const char* caption) {
    for (auto* button : dialog.findChildren<QPushButton*>()) {
      if (button->text().remove('&') == caption) return button->click();
    }
    FAIL() << caption;
  }

  static constexpr storage::RSeriesOptions Everything{
      .PrintBoxscore = true, .ToFileBoxscore = true, .PrintScript = true, .ToFileScript = true};
  QStringList FDone;
};

TEST_F(EndOfGame, DoesEachMarkedActionOnce) {
  TDlgEndOfGameForm dialog(Everything, MakeActions());
  Click(dialog, "Print Boxscore");
  Click(dialog, "Print Boxscore");
  EXPECT_EQ(FDone, QStringList("boxscore"));
  Click(dialog, "Save Statistics");
  EXPECT_FALSE(dialog.findChild<QCheckBox*>()->isEnabled());
  Click(dialog, "Do");
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
  EXPECT_EQ(FDone, QStringList({"boxscore", "save", "script", "boxscore file", "script file"}));
}

TEST_F(EndOfGame, TriesAgainOnlyWhatFailedOrWasCanceled) {
  REndOfGameActions actions = MakeActions();
  bool hasPaper = false, isCanceled = true;
  actions.OnPrintScript = [&] {
    if (!hasPaper) throw std::runtime_error("No paper");
    if (!isCanceled) FDone << "script";
    return !isCanceled;
  };
  TDlgEndOfGameForm dialog({.PrintBoxscore = true, .PrintScript = true}, actions);
  EXPECT_THROW(dialog.accept(), std::runtime_error);
  hasPaper = true;
  dialog.accept();
  EXPECT_EQ(dialog.result(), QDialog::Rejected);
  isCanceled = false;
  dialog.accept();
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
  EXPECT_EQ(FDone, QStringList({"save", "boxscore", "script"}));
}

TEST_F(EndOfGame, LeavesTheStatisticsOfLeagueGamesToTheLeague) {
  TDlgEndOfGameInSeriesForm watched(Everything, MakeActions(), true);
  Click(watched, "Do and Resume");
  EXPECT_FALSE(FDone.contains("save"));
  EXPECT_TRUE(watched.IsPausing());

  FDone.clear();
  TDlgEndOfGameInSeriesForm series(Everything, MakeActions(), false);
  Click(series, "Resume");
  EXPECT_EQ(series.result(), QDialog::Accepted);
  Click(series, "Cancel Series");
  EXPECT_EQ(series.result(), TDlgEndOfGameInSeriesForm::CancelSeries);
  EXPECT_TRUE(FDone.isEmpty());
}

TEST_F(EndOfGame, IsPresetWithoutStatisticsWhereNoneAreSaved) {
  const TDlgSeriesAndEndOfGameForm options(Everything, {});
  EXPECT_TRUE(options.GetOptions().SaveStats);
  const TDlgSeriesAndEndOfGameForm series(Everything, {.OKMeansSave = false, .StatisticsAllowed = false});
  EXPECT_FALSE(series.GetOptions().SaveStats);
  EXPECT_TRUE(series.GetOptions().PrintScript);
}

}  // namespace
}  // namespace game
