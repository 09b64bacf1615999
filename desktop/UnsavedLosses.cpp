#include "desktop/UnsavedLosses.h"

#include "desktop/Text.h"

namespace desktop {

namespace {

QString ListUnsavedLosses(const storage::TDataDisk& disk) {
  QStringList losses;
  for (const std::string& loss : disk.GetUnsavedLosses()) losses << ToQString(loss);
  return ListInBox(losses);
}

}  // namespace

QString ListInBox(QStringList lines) {
  constexpr qsizetype most = 20;
  if (const qsizetype more = lines.size() - most; more > 0) {
    lines.resize(most);
    lines << QObject::tr("and %1 more").arg(more);
  }
  return lines.join('\n');
}

TUnsaved AskToSaveDisk(QWidget* window, const QString& caption, const QString& question,
                       const storage::TDataDisk& disk) {
  if (disk.GetUnsavedLosses().empty()) return AskToSave(window, caption, question);
  const QString losses = QObject::tr("You have deleted:\n\n%1\n\nIf you press Yes, this can't be undone.");
  return AskToSave(window, caption, question + "\n\n" + losses.arg(ListUnsavedLosses(disk)), TUnsaved::Stay);
}

bool MaySaveLosses(QWidget* window, const storage::TDataDisk& disk) {
  const QString question = QObject::tr(
      "You have deleted:\n\n%1\n\nYour changes will be saved, and then this can't be undone. Do you wish to "
      "continue?\n\nTo undo it, press No, close the program, and don't save your changes.");
  return disk.GetUnsavedLosses().empty() ||
         AskBeforeLoss(window, QObject::tr("Warning !"), question.arg(ListUnsavedLosses(disk)));
}

}  // namespace desktop
