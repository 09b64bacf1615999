#include "editor/app/lineups/VoslinDialogs.h"

#include <QApplication>
#include <QMessageBox>
#include <QShortcut>

#include "editor/app/dialogs/HelpTopics.h"

namespace editor {

void TPlatoonFactorForm::AddFactorsAndButtons(const QString& title, lineups::RPlatoonFactors& factors) {
  QFormLayout* group = AddGroup(title);
  AddFactor(*group, tr("&Batting Average"), factors.Hits);
  AddFactor(*group, tr("&Extra Base Hit"), factors.ExtraBaseHits);
  AddOKAndCancel();
}

void TPlatoonFactorForm::AddFactor(QFormLayout& group, const QString& caption, int& factor) {
  QLineEdit* field = MakeRangeField(factor, 0, lineups::RPlatoonFactors::Highest);
  auto* label = new QLabel(caption);
  label->setBuddy(field);
  auto* row = new QHBoxLayout;
  row->addWidget(field);
  row->addWidget(new QLabel(tr("% Reduction")), 1);
  group.addRow(label, row);
}

TPlatoonFactorDlg::TPlatoonFactorDlg(lineups::RPlatoonFactors factors, QWidget* parent)
    : TPlatoonFactorForm(tr("Platoon Factor Effects"), help::PlatoonFactors, parent), FFactors(factors) {
  SetHead(windowTitle(), {tr("How much a right-handed batter loses against right-handers, or a left-handed"),
                          tr("batter against left-handers, for each point of his platoon rating.")});
  AddFactorsAndButtons(tr("Factors"), FFactors);
}

TVoslinOptionsDlg::TVoslinOptionsDlg(const lineups::RVoslinOptions& options, QWidget* parent)
    : TPlatoonFactorForm(tr("Voslin Optimizer Options"), help::OptimizerOptions, parent), FOptions(options) {
  SetHead(windowTitle(), {tr("Each new optimizer window starts with these settings.")});
  AddGroup(tr("Opposing &Pitchers Hand"));
  AddRadioButtons<storage::THand>({{tr("Left"), storage::THand::Left}, {tr("Right"), storage::THand::Right}},
                                  FOptions.PitcherHand);
  AddGroup(tr("&Visual Display"));
  AddRadioButtons<bool>({{tr("Graphical"), true}, {tr("Numerical"), false}}, FOptions.ShowsMarks);
  AddFactorsAndButtons(tr("Platoon &Factor Effects"), FOptions.Factors);
}

TVoslinCounter::TVoslinCounter(QWidget* parent) : TDlgBBCommonForm(parent) {
  setWindowTitle(tr("Voslin Optimizer"));
  SetHead(tr("Lineups Evaluated"));
  SetHelpTopic(help::Optimizer);
  setModal(true);
  GetBody()->addWidget(FLineupsEvaluated);
  AddCancelButton()->setFocus();
  new QShortcut(QKeySequence(Qt::Key_C), this, this, &TVoslinCounter::reject);
  FSinceShown.start();
}

bool TVoslinCounter::SetCounter(int count) {
  constexpr int MillisecondsApart = 50;
  if (count % 10 != 0 || FSinceShown.elapsed() < MillisecondsApart) return false;
  FLineupsEvaluated->setNum(count);
  show();
  QApplication::processEvents();
  const bool stops = std::exchange(FIsAskedToStop, false) &&
                     QMessageBox::question(this, tr("Confirm"), tr("Exit Voslin Calculation ?")) == QMessageBox::Yes;
  FSinceShown.restart();
  return stops;
}

std::optional<lineups::RBestOrders> FindBestOrdersWithCounter(const lineups::tVoslinCollection& optimizer,
                                                              QWidget* parent) {
  TVoslinCounter counter(parent);
  return optimizer.FindBestOrders([&counter](int count) { return !counter.SetCounter(count); });
}

}  // namespace editor
