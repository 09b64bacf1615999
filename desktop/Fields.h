#pragma once

#include <QLineEdit>
#include <QSpinBox>

namespace desktop {

// What can be typed: these characters, as in a regular expression, and at most that many of them if a number is given.
// Other letters lose their marks, and a pasted text becomes one line without blanks around it.
void AllowOnly(QLineEdit& field, const QString& characters, int maxLength = 0);

// A whole number from 0 up. What is in the field counts, even while it is being typed: an emptied field is `whenEmpty`,
// a number below the range the lowest one, and a fraction is left out.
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
