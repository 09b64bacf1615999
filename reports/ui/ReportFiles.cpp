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
  QString title = desktop::ToQString(report.GetTitle());
  if (!report.GetVariant().empty()) title += ", " + desktop::ToQString(report.GetVariant());
  const QDir place(folder.isEmpty() ? GetUsersFolder() : folder);
  const QString name = MakeFileName(title);
  QString file = name + '.' + suffix;
  for (int number = 2; place.exists(file); ++number) file = name + QString(" %1.").arg(number) + suffix;
  return place.filePath(file);
}

void RememberReportFile(const QString& file) {
  LastFolder = QFileInfo(file).absolutePath();
}

}  // namespace reports
