#include "desktop/Text.h"

#include "platform/Text.h"

namespace desktop {

QString ToQString(std::string_view windows) {
  const std::string utf8 = platform::ToUtf8(windows);
  QString text = QString::fromUtf8(utf8.data(), static_cast<qsizetype>(utf8.size()));
  return text.replace("\r\n", "\n").replace('\r', '\n');
}

std::string FromQString(const QString& text) {
  QString simple = text.normalized(QString::NormalizationForm_C);
  for (QChar& c : simple) {
    constexpr char16_t AfterKnownLetters = 0x180;
    while (c >= AfterKnownLetters && c.decompositionTag() == QChar::Canonical) c = c.decomposition().front();
  }
  return platform::FromUtf8(simple.toStdString());
}

}  // namespace desktop
