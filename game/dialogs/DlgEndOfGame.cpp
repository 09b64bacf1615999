#include "game/dialogs/DlgEndOfGame.h"

namespace game {

TDlgEndOfGameForm::TDlgEndOfGameForm(const storage::RSeriesOptions& options, REndOfGameActions actions, QWidget* parent)
    : TDlgEndOfGameForm(options, std::move(actions),
                        {"Print To File Boxscore", "Print To File Script", "&Do",
                         "You can also read the boxscore later: choose Reports > Boxscore."},
                        parent) {
  SetHelpTopic(49101);
  setWindowTitle(tr("End Of Game"));
  ShowResult("");
  AddCancelButton();
}

TDlgEndOfGameForm::TDlgEndOfGameForm(const storage::RSeriesOptions& options, REndOfGameActions actions,
                                     const RCaptions& captions, QWidget* parent)
    : TDlgBBCommonForm(parent), FCanSaveStatistics(std::move(actions.CanSaveStatistics)) {
  FHints << tr("A button works once its box is checked.");
  if (captions.Afterwards) FHints << tr(captions.Afterwards);
  QFormLayout* rows = AddGroup(tr("Do Options"));
  AddRow(rows, "&Save Statistics", options.SaveStats, std::move(actions.OnSaveStatistics));
  AddRow(rows, "Print &Boxscore", options.PrintBoxscore, std::move(actions.OnPrintBoxscore));
  AddRow(rows, captions.BoxscoreToFile, options.ToFileBoxscore, std::move(actions.OnPrintBoxscoreToFile));
  AddRow(rows, "&Print Script", options.PrintScript, std::move(actions.OnPrintScript));
  AddRow(rows, captions.ScriptToFile, options.ToFileScript, std::move(actions.OnPrintScriptToFile));
  UpdateSaveStatistics();
  SetPosition(desktop::TDlgJustifyX::djxCenter, 0, desktop::TDlgJustifyY::djyBottom, 0);  // below the last play
  AddDefaultButton(tr(captions.Do))->setFocus();
}

void TDlgEndOfGameForm::ShowResult(const QString& result) {
  SetHead(result.isEmpty() ? windowTitle() : result, FHints);
}

void TDlgEndOfGameForm::AddRow(QFormLayout* rows, const char* caption, bool isMarked, std::function<bool()> action) {
  const RRow row{new QCheckBox, new QPushButton(tr(caption)), std::move(action)};
  auto* line = new QHBoxLayout;
  line->addWidget(row.Mark);
  line->addWidget(row.Button, 1);
  rows->addRow(line);
  row.Mark->setAccessibleName(QString(tr(caption)).remove('&'));
  row.Mark->setChecked(isMarked);
  row.Button->setObjectName("unmarked");
  row.Button->setAutoDefault(false);
  row.Button->setEnabled(isMarked);
  connect(row.Mark, &QCheckBox::toggled, row.Button, &QWidget::setEnabled);
  connect(row.Button, &QPushButton::clicked, this, [this, row] {
    Do(row);
    UpdateSaveStatistics();
  });
  FRows.push_back(row);
}

bool TDlgEndOfGameForm::Do(const RRow& row) {
  if (row.Mark->isChecked() && row.Action && !row.Action()) return false;
  row.Mark->setChecked(false);
  return true;
}

void TDlgEndOfGameForm::UpdateSaveStatistics() {
  const RRow& row = FRows[StatisticsRow];
  const bool isPossible = FCanSaveStatistics && FCanSaveStatistics();
  row.Mark->setEnabled(isPossible);
  if (!isPossible) row.Mark->setChecked(false);
}

void TDlgEndOfGameForm::accept() {
  for (const TRow row : {StatisticsRow, BoxscoreRow, ScriptRow, BoxscoreFileRow, ScriptFileRow}) {
    if (!Do(FRows[row])) return;
  }
  QDialog::accept();
}

}  // namespace game
