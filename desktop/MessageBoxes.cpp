#include "desktop/MessageBoxes.h"

#include <QApplication>
#include <QMessageBox>
#include <QStringDecoder>

#include "desktop/Text.h"

namespace desktop {

namespace {

QMessageBox::Icon GetIcon(platform::TNoticeKind kind) {
  switch (kind) {
    case platform::TNoticeKind::Information:
      return QMessageBox::Information;
    case platform::TNoticeKind::Warning:
      return QMessageBox::Warning;
    case platform::TNoticeKind::Error:
      break;
  }
  return QMessageBox::Critical;
}

// The message may hold a file's name, in UTF-8, or a player's, in Windows-1252.
QString GetMessage(const std::exception& error) {
  const std::string_view what = error.what();
  QStringDecoder utf8(QStringDecoder::Utf8);
  const QString text = utf8(QByteArrayView(what));
  return utf8.hasError() ? ToQString(what) : text;
}

}  // namespace

void TMessageBoxes::RestoreWindow() const {
  if (FWindow && FWindow->isMinimized()) FWindow->showNormal();
}

void TMessageBoxes::Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) {
  RestoreWindow();
  QMessageBox(GetIcon(kind), ToQString(caption), ToQString(text), QMessageBox::Ok, FWindow).exec();
}

bool TMessageBoxes::Ask(std::string_view caption, std::string_view question) {
  RestoreWindow();
  return QMessageBox::question(FWindow, ToQString(caption), ToQString(question)) == QMessageBox::Yes;
}

void ShowError(const QString& text, const std::exception& error) {
  QMessageBox box(QMessageBox::Critical, QApplication::applicationName(), text, QMessageBox::Ok,
                  QApplication::activeWindow());
  box.setInformativeText(GetMessage(error));
  box.exec();
}

}  // namespace desktop
