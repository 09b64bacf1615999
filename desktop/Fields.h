#pragma once

#include <QLineEdit>
#include <QSpinBox>

namespace desktop {

// Limits what can be typed: to these characters, as in a regular expression, and to this many if a number is given.
// Other letters lose their accents, and pasted text becomes one line without blanks around it.
void AllowOnly(QLineEdit& field, const QString& characters, int maxLength = 0);

// A whole number, 0 or more. Its value is up to date even while the user is typing: an empty field counts as
// `whenEmpty`, a number below the range as the lowest one, and a fraction is dropped.
class TNumberField final : public QSpinBox {
public:
  TNumberField(int from, int to, int whenEmpty = 0);

protected:
  QValidator::State validate(QString& text, int& cursor) const override;
  int valueFromText(const QString& text) const override;

private:
  int FWhenEmpty;
};

}  // namespace desktop
