#pragma once

#include <QApplication>
#include <QMessageBox>
#include <QTimer>

namespace support {

// Answers the message boxes that come up while it lives, and keeps their texts.
class TBoxClicker {
public:
  explicit TBoxClicker(QMessageBox::StandardButton answer) {
    QObject::connect(&FTimer, &QTimer::timeout, [this, answer] {
      if (auto* box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
        FTexts << box->text();
        box->button(answer)->click();
      }
    });
    FTimer.start(0);
  }

  const QStringList& GetTexts() const { return FTexts; }

private:
  QTimer FTimer;
  QStringList FTexts;
};

}  // namespace support
