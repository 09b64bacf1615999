#include "league/app/dialogs/RangeField.h"

#include <QApplication>
#include <QMessageBox>
#include <QPushButton>

#include "desktop/Fields.h"

namespace league {

TRangeField::TRangeField(QString name, int value, RRange range, int maxLength)
    : QLineEdit(QString::number(value)), FName(std::move(name)), FRange(range) {
  // Without its comma, 1,5 would become 15: it is refused as a whole.
  desktop::AllowOnly(*this, range.Minimum < 0 ? "[-0-9.,]" : "[0-9.,]", std::max<int>(maxLength, text().size()));
  setAlignment(Qt::AlignRight);
  setFixedWidth(fontMetrics().horizontalAdvance("000000000"));
  // The box takes the focus, too: but it is another window. It comes when the focus has settled.
  connect(qApp, &QApplication::focusChanged, this, [this](const QWidget* from, const QWidget* to) {
    const bool goesToField =
        to && to->window() == window() && to != FFreeField && !qobject_cast<const QPushButton*>(to);
    if (from != this || !goesToField || window()->property("isRefusing").toBool()) return;
    QMetaObject::invokeMethod(this, &TRangeField::Check, Qt::QueuedConnection);
  });
}

bool TRangeField::Check() {
  bool isNumber = false;
  const int value = text().toInt(&isNumber);
  if (!isVisible() || !isEnabled() || (isNumber && value >= FRange.Minimum && value <= FRange.Maximum)) return true;

  window()->setProperty("isRefusing", true);  // the field that loses the focus here isn't left by the user
  setFocus();
  selectAll();
  window()->setProperty("isRefusing", false);
  Complain(FRange);
  return false;
}

void TRangeField::Complain(RRange range) {
  QMessageBox::critical(
      this, tr("Error!"),
      tr("The value specified for \"%1\" is out of range. \nPlease enter a value in the range %2 to %3")
          .arg(FName)
          .arg(range.Minimum)
          .arg(range.Maximum));
}

}  // namespace league
