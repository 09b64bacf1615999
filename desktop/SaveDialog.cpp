#include "desktop/SaveDialog.h"

#include <QFileDialog>

#include "desktop/HelpWindow.h"
#include "desktop/MessageBoxes.h"

namespace desktop {

std::optional<std::filesystem::path> AskWhereToSave(const QString& title, const RFileKind& kind,
                                                    const QString& proposal, int helpTopic, QWidget* parent) {
  QFileDialog dialog(parent, title, proposal, kind.Name + " (*." + kind.Extension + ")");
  dialog.setAcceptMode(QFileDialog::AcceptSave);
  dialog.setDefaultSuffix(kind.Extension);  // which Qt leaves out of "Spring 5.12"
  if (helpTopic) SetHelpTopic(dialog, helpTopic);
  while (dialog.exec() == QDialog::Accepted) {
    QString file = dialog.selectedFiles().first();
    if (file.endsWith("." + kind.Extension, Qt::CaseInsensitive)) return file.toStdString();
    file += "." + kind.Extension;
    const QString question =
        QObject::tr("%1 already exists.\nDo you want to replace it?").arg(QFileInfo(file).fileName());
    if (!QFileInfo::exists(file) || AskBeforeLoss(parent, title, question)) return file.toStdString();
  }
  return std::nullopt;
}

}  // namespace desktop
