#include "editor/app/lineups/VoslinDialogs.h"

#include <QApplication>
#include <QMessageBox>

#include "editor/app/dialogs/DlgNameObjects.h"

namespace editor {

void TPlatoonFactorForm::AddFactorsAndButtons(const QString& title, lineups::RPlatoonFactors& factors) {
  QFormLayout* group = AddGroup(title);
  AddFactor(*group, tr("&Batting Average"), factors.Hits);
  AddFactor(*group, tr("&Extra Base Hit"), factors.ExtraBaseHits);
  AddDefaultButton();
  AddCancelButton();
  // Going to a button is no reason: Cancel and Help need no number, and OK asks itself.
  connect(qApp, &QApplication::focusChanged, this, [this](QWidget* from, QWidget* to) {
    const bool hasLeftField =
        std::ranges::count(FFields, from) && to && to->window() == this && !qobject_cast<QPushButton*>(to);
    if (hasLeftField && static_cast<QLineEdit*>(from)->text().isEmpty()) {
      QMetaObject::invokeMethod(this, &TPlatoonFactorForm::CheckFactors, Qt::QueuedConnection);
    }
  });
}

void TPlatoonFactorForm::AddFactor(QFormLayout& group, const QString& caption, int& factor) {
  auto* field = FFields.emplace_back(new QLineEdit(QString::number(factor)));
  field->setMaxLength(1);
  field->setFixedWidth(40);
  field->setAlignment(Qt::AlignCenter);
  AllowOnly(*field, "[0-9]");
  connect(field, &QLineEdit::textChanged, this, [&factor](const QString& text) { factor = text.toInt(); });
  auto* label = new QLabel(caption);
  label->setBuddy(field);
  auto* row = new QHBoxLayout;
  row->addWidget(field);
  row->addWidget(new QLabel(tr("% Reduction")), 1);
  group.addRow(label, row);
}

bool TPlatoonFactorForm::CheckFactors() {
  const auto empty = std::ranges::find_if(FFields, [](const QLineEdit* field) { return field->text().isEmpty(); });
  if (empty == FFields.end()) return true;
  (*empty)->setFocus();
  QMessageBox::critical(this, tr("Error"), tr("Value is not in the range 0 to 9"));
  return false;
}

void TPlatoonFactorForm::accept() {
  if (CheckFactors()) TDlgBBCommonForm::accept();
}

TPlatoonFactorDlg::TPlatoonFactorDlg(lineups::RPlatoonFactors factors, QWidget* parent)
    : TPlatoonFactorForm(parent), FFactors(factors) {
  setWindowTitle(tr("Platoon Factor Effects"));
  SetHead(windowTitle(),
          {tr("What a batter loses against a pitcher of his own hand,"), tr("for each point of his platoon rating.")});
  SetHelpContext(49311);
  AddFactorsAndButtons(tr("Factors"), FFactors);
}

TVoslinOptionsDlg::TVoslinOptionsDlg(const lineups::RVoslinOptions& options, QWidget* parent)
    : TPlatoonFactorForm(parent), FOptions(options) {
  setWindowTitle(tr("Voslin Optimizer Options"));
  SetHead(windowTitle(), {tr("What each new optimizer window begins with.")});
  SetHelpContext(49312);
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
  SetHelpContext(49318);
  setModal(true);
  GetBody()->addWidget(FLineupsEvaluated);
  AddCancelButton();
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

}  // namespace editor
