#include "reports/ui/ReportFiles.h"

#include <QDir>
#include <QRegularExpression>
#include <QStandardPaths>

#include "desktop/Text.h"

namespace reports {

namespace {

QString LastFolder;

QString GetUsersFolder() {
  for (const QString& folder : {LastFolder, QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation)}) {
    if (QFileInfo(folder).isDir()) return folder;
  }
  return QDir::homePath();
}

// Files travel, so the name also does without what other systems forbid.
QString MakeFileName(QString title) {
  constexpr int MostLetters = 100;
  title.replace(QRegularExpression(R"(^[. ]+|[\x00-\x1f/\\:*?"<>|])"), " ");
  const QString name = title.left(MostLetters).simplified();
  return name.isEmpty() ? QObject::tr("Report") : name;
}

}  // namespace

QString OfferReportFile(const TReportShell& report, const QString& suffix, const QString& folder) {
  const QString name = MakeFileName(desktop::ToQString(report.GetTitle()));
  return QDir(folder.isEmpty() ? GetUsersFolder() : folder).filePath(name + '.' + suffix);
}

void RememberReportFile(const QString& file) {
  LastFolder = QFileInfo(file).absolutePath();
}

}  // namespace reports
