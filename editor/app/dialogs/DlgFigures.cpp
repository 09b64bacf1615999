#include "editor/app/dialogs/DlgFigures.h"

#include <QApplication>
#include <QMessageBox>
#include <QTimer>

#include "desktop/MessageBoxes.h"

namespace editor {

TDlgFiguresForm::TDlgFiguresForm(const QString& caption, int helpTopic, QWidget* parent) : TDlgBBCommonForm(parent) {
  setWindowTitle(caption);
  SetHelpTopic(helpTopic);
  connect(qApp, &QApplication::focusChanged, this, &TDlgFiguresForm::CheckWhenLeft, Qt::DirectConnection);
}

// The focus still moves while its fields end.
TDlgFiguresForm::~TDlgFiguresForm() {
  qApp->disconnect(this);
}

TDlgFiguresForm::RFigure TDlgFiguresForm::MakeFigure(int from, int to, std::function<int()> get,
                                                     std::function<void(int)> set) {
  return {.IsValid = [=](int number) { return number >= from && number <= to; },
          .Message = tr("Value must be between %1 and %2").arg(from).arg(to),
          .Characters = from < 0 ? "[-0-9.,]" : "[0-9.,]",  // 1,5 is refused, and doesn't become 15
          .Length = static_cast<int>(QString::number(to).size()),
          .Get = std::move(get),
          .Set = std::move(set)};
}

QLineEdit* TDlgFiguresForm::MakeField(RFigure figure) {
  auto* edit = new QLineEdit(this);
  edit->setAlignment(Qt::AlignRight);
  edit->setFixedWidth(fontMetrics().horizontalAdvance(QString(std::max(figure.Length, 2) + 2, '0')) + 4);
  FFields.push_back({edit, std::move(figure), {}});
  ShowNumber(*edit);
  connect(edit, &QLineEdit::textEdited, this, [this, place = FFields.size() - 1](const QString& text) {
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    const RField& field = FFields[place];
    if (!isNumber || (!field.Figure.IsValid(number) && text != field.Shown)) return;
    field.Figure.Set(number);
    Follow();
  });
  return edit;
}

void TDlgFiguresForm::ShowNumber(QLineEdit& edit) {
  RField& field = *std::ranges::find(FFields, &edit, &RField::Edit);
  field.Shown = QString::number(field.Figure.Get());
  desktop::AllowOnly(edit, field.Figure.Characters,
                     std::max(field.Figure.Length, static_cast<int>(field.Shown.size())));
  edit.setText(field.Shown);
}

void TDlgFiguresForm::ShowNumbers() {
  for (const RField& field : FFields) ShowNumber(*field.Edit);
  Follow();
}

void TDlgFiguresForm::AddSaveButtons() {
  connect(AddButton(tr("&Reset")), &QPushButton::clicked, this, [this] {
    Reset();
    ShowNumbers();
    FIsEdited = false;
  });
  for (const RField& field : FFields) {
    connect(field.Edit, &QLineEdit::textEdited, this, [this] { FIsEdited = true; });
  }
  AddDefaultButton(tr("&Save"));
  AddCancelButton();
  Follow();
  FFields.front().Edit->setFocus();
  FFields.front().Edit->selectAll();
}

// Save checks all fields itself. The box comes from the event loop: the focus is still on its way.
void TDlgFiguresForm::CheckWhenLeft(QWidget* left, QWidget* entered) {
  if (!isVisible() || !entered || entered->window() != this || qobject_cast<QPushButton*>(entered)) return;
  const auto field = std::ranges::find(FFields, left, &RField::Edit);
  if (field == FFields.end()) return;
  QTimer::singleShot(0, this, [this, &field = *field] {
    if (isVisible() && (!QApplication::activeModalWidget() || QApplication::activeModalWidget() == this)) {
      Check(field, field.Figure.Message);
    }
  });
}

bool TDlgFiguresForm::Check(const RField& field, const QString& message) {
  bool isNumber = false;
  const int number = field.Edit->text().toInt(&isNumber);
  if (field.Edit->isHidden() || !field.Edit->isEnabled() || field.Edit->text() == field.Shown) return true;
  if (isNumber && field.Figure.IsValid(number)) {
    field.Edit->setText(QString::number(number));
    return true;
  }
  Refuse(message, field.Edit);
  return false;
}

void TDlgFiguresForm::Refuse(const QString& message, QLineEdit* field) {
  if (field) {
    field->setFocus();
    field->selectAll();
  }
  ShowRefusal(message);
}

void TDlgFiguresForm::ShowRefusal(const QString& message) {
  QMessageBox::critical(this, tr("Error"), message);
}

bool TDlgFiguresForm::CheckFields() {
  const auto isGood = [this](const RField& field) {
    return Check(field, field.Figure.SaveMessage.isEmpty() ? field.Figure.Message : field.Figure.SaveMessage);
  };
  return std::ranges::all_of(FFields, isGood) && CheckAll();
}

void TDlgFiguresForm::accept() {
  if (CheckFields()) TDlgBBCommonForm::accept();
}

void TDlgFiguresForm::reject() {
  const desktop::TUnsaved answer =
      FIsEdited ? desktop::AskToSave(this, windowTitle(), tr("The numbers have changed. Save them now?"))
                : desktop::TUnsaved::Drop;
  if (answer == desktop::TUnsaved::Save) accept();
  if (answer == desktop::TUnsaved::Drop) TDlgBBCommonForm::reject();
}

void TDlgRangesForm::ShowRefusal(const QString& message) {
  QMessageBox::information(this, tr("Validator"), message);
}

}  // namespace editor
