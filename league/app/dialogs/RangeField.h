#pragma once

#include <QLineEdit>

namespace league {

struct RRange {
  int Minimum = 0, Maximum = 0;
};

// A whole number that has to lie in a range. A box says so when the user goes on to another field; buttons don't ask.
class TRangeField : public QLineEdit {
  Q_OBJECT

public:
  TRangeField(QString name, int value, RRange range, int maxLength);

  void SetRange(RRange range) { FRange = range; }
  void LeaveFreelyFor(const QWidget* field) { FFreeField = field; }
  int GetValue() const { return text().toInt(); }

  // True when it is right, or can't be changed. Else it tells the user, and takes the focus.
  bool Check();

private:
  virtual void Complain(RRange range);

  QString FName;
  RRange FRange;
  const QWidget* FFreeField = nullptr;
};

}  // namespace league
