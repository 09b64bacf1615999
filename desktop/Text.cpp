#include "desktop/Text.h"

#include "platform/Text.h"

namespace desktop {

QString ToQString(std::string_view windows) {
  const std::string utf8 = platform::ToUtf8(windows);
  QString text = QString::fromUtf8(utf8.data(), static_cast<qsizetype>(utf8.size()));
  return text.replace("\r\n", "\n").replace('\r', '\n');
}

std::string FromQString(const QString& text) {
  return platform::FromUtf8(text.toStdString());
}

}  // namespace desktop
