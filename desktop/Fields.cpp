#include "desktop/Fields.h"

#include <QRegularExpressionValidator>

namespace desktop {

namespace {

class TOneLineValidator final : public QRegularExpressionValidator {
public:
  using QRegularExpressionValidator::QRegularExpressionValidator;

  State validate(QString& text, int& cursor) const override {
    static const QRegularExpression Before("\\A\\s+"), LastBreak("\\s*[\\r\\n]\\s*\\z"), Control("[\\p{Cc}\\p{Zl}]+");
    const qsizetype length = text.size();
    text.remove(Before);
    cursor -= static_cast<int>(length - text.size());
    text.remove(LastBreak).replace(Control, " ");
    State state = QRegularExpressionValidator::validate(text, cursor);
    if (QString trimmed = text.trimmed(); state == Invalid && trimmed != text) {  // no blank can be typed here
      state = QRegularExpressionValidator::validate(trimmed, cursor);
      if (state != Invalid) text = trimmed;
    }
    cursor = std::clamp(cursor, 0, static_cast<int>(text.size()));
    return state;
  }
};

}  // namespace

void AllowOnly(QLineEdit& field, const QString& characters, int maxLength) {
  delete field.validator();
  const QString count = maxLength > 0 ? "{0," + QString::number(maxLength) + "}" : "*";
  field.setValidator(new TOneLineValidator(QRegularExpression("(" + characters + ")" + count), &field));
}

TNumberField::TNumberField(int from, int to, int whenEmpty) : FWhenEmpty(whenEmpty) {
  setRange(from, to);
}

QValidator::State TNumberField::validate(QString& text, int& cursor) const {
  text = text.trimmed();
  cursor = std::min(cursor, static_cast<int>(text.size()));
  static const QRegularExpression Digits("\\A[0-9.,]{0,9}\\z");
  return text.contains(Digits) && valueFromText(text) <= maximum() ? QValidator::Acceptable : QValidator::Invalid;
}

int TNumberField::valueFromText(const QString& text) const {
  static const QRegularExpression Thousands(",(?=\\d{3}(,|$))"), Fraction("[.,].*");
  const QString whole = QString(text).remove(Thousands).remove(Fraction);
  return std::max(minimum(), whole.isEmpty() ? FWhenEmpty : whole.toInt());
}

}  // namespace desktop
