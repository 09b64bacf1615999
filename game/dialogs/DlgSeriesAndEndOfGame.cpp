#include "game/dialogs/DlgSeriesAndEndOfGame.h"

#include "reports/ReportHtml.h"

namespace game {

TDlgSeriesAndEndOfGameForm::TDlgSeriesAndEndOfGameForm(const storage::RSeriesOptions& series, const ROptions& options,
                                                       QWidget* parent)
    : TOptionsForm(tr("Series and End Of Game Options"), HelpTopic, series, parent) {
  SetHead(windowTitle(), {tr("In a series without pauses, files are saved in the folder"),
                          QString::fromStdString(reports::GetUnattendedFolder().string())});
  AddGroup(tr("Series Options"));
  AddSpinBox(tr("Number of games"), FOptions.DefaultNumberGames, 1, 99999)->setSingleStep(5);
  AddCheckBox(tr("&Pause After Each Game"), FOptions.PauseBetweenGames);
  AddGroup(tr("End Of Game Options"));
  FOptions.SaveStats = FOptions.SaveStats && options.StatisticsAllowed;
  AddCheckBox(tr("S&ave Statistics"), FOptions.SaveStats)->setEnabled(options.StatisticsAllowed);
  AddCheckBox(tr("Print &Boxscore"), FOptions.PrintBoxscore);
  AddCheckBox(tr("Print To File Boxscore"), FOptions.ToFileBoxscore);
  AddCheckBox(tr("P&rint Script"), FOptions.PrintScript);
  AddCheckBox(tr("Print To File Script"), FOptions.ToFileScript);
  AddResetButton();
  AddDefaultButton(options.OKMeansSave ? tr("&Save") : tr("&OK"));
  AddCancelButton();
}

}  // namespace game
