#include "desktop/Fields.h"

#include <QRegularExpressionValidator>

#include "desktop/Text.h"

namespace desktop {

namespace {

// Without its mark: S for a Turkish Ş. Other characters stay.
QString GetPlainLetter(QChar letter) {
  constexpr std::pair<char16_t, const char*> Others[] = {
      {u'ß', "ss"}, {u'æ', "ae"}, {u'Æ', "Ae"}, {u'ø', "o"}, {u'Ø', "O"}};
  for (const auto& [other, plain] : Others) {
    if (letter == other) return plain;
  }
  const QString stored = ToQString(FromQString(letter)).normalized(QString::NormalizationForm_D);
  return stored.front().isLetter() ? stored.left(1) : QString(letter);
}

class TOneLineValidator final : public QRegularExpressionValidator {
public:
  using QRegularExpressionValidator::QRegularExpressionValidator;

  State validate(QString& text, int& cursor) const override {
    static const QRegularExpression Before("\\A\\s+"), LastBreak("\\s*[\\r\\n]\\s*\\z"), Control("[\\p{Cc}\\p{Zl}]+");
    const qsizetype length = text.size();
    text.remove(Before);
    cursor -= static_cast<int>(length - text.size());
    text.remove(LastBreak).replace(Control, " ");
    UsePlainLetters(text, cursor);
    State state = QRegularExpressionValidator::validate(text, cursor);
    if (QString trimmed = text.trimmed(); state == Invalid && trimmed != text) {  // no blank can be typed here
      state = QRegularExpressionValidator::validate(trimmed, cursor);
      if (state != Invalid) text = trimmed;
    }
    cursor = std::clamp(cursor, 0, static_cast<int>(text.size()));
    return state;
  }

private:
  // In place of the letters that can't be typed here.
  void UsePlainLetters(QString& text, int& cursor) const {
    for (qsizetype at = text.size() - 1; at >= 0; --at) {
      QString letter = text[at];
      int end = 1;
      if (QRegularExpressionValidator::validate(letter, end) != Invalid) continue;
      const QString plain = GetPlainLetter(text[at]);
      text.replace(at, 1, plain);
      if (at < cursor) cursor += static_cast<int>(plain.size()) - 1;
    }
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
