#pragma once

#include <stdexcept>

#include <QSize>
#include <QTemporaryFile>

namespace support {

// The next QApplication gets a screen of this size that nobody sees. The file has to outlive it.
inline void ChooseHiddenScreen(QTemporaryFile& description, QSize size) {
  if (!description.open()) throw std::runtime_error("There is no room for a temporary file.");
  const QString screen = R"({"screens": [{"name": "hidden", "x": 0, "y": 0, "width": %1, "height": %2,
                             "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1}]})";
  description.write(screen.arg(size.width()).arg(size.height()).toUtf8());
  description.flush();
  qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + description.fileName().toUtf8());

  // It warns of each window that it knows no size hints, which would bury what a test has to say.
  static const QtMessageHandler usual =
      qInstallMessageHandler([](QtMsgType type, const QMessageLogContext& context, const QString& text) {
        if (!text.contains("propagateSizeHints")) usual(type, context, text);
      });
}

}  // namespace support
