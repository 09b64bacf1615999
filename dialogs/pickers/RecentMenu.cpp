#include "dialogs/pickers/RecentMenu.h"

#include "desktop/Text.h"
#include "platform/Files.h"

namespace dialogs {

TRecentMenu::TRecentMenu(QMenu& menu, TOnClick onClick) : QObject(&menu), FMenu(menu), FOnClick(std::move(onClick)) {
  menu.setToolTipsVisible(true);
  connect(&menu, &QMenu::aboutToShow, this, &TRecentMenu::Rebuild);
  Rebuild();
}

void TRecentMenu::AddFile(const std::string& entry) {
  AddRecentFile(entry);
  Rebuild();
}

void TRecentMenu::RemoveFile(std::string_view entryOrFolder) {
  RemoveRecentFile(entryOrFolder);
  Rebuild();
}

void TRecentMenu::Rebuild() {
  for (QAction* item : std::exchange(FItems, {})) {
    FMenu.removeAction(item);
    item->deleteLater();  // it may be the one that was clicked
  }
  std::vector<std::string> entries;
  try {
    entries = ReadRecentFiles();
  } catch (const platform::EFileError&) {
    return;  // the menu's other items must stay usable; the next change tells what is wrong
  }
  FItems.push_back(FMenu.addSeparator());
  int number = 0;
  for (const std::string& entry : entries) {
    const QString name = desktop::ToQString(ParseRecentEntry(entry).DataDisk).replace('&', "&&");
    QAction* item =
        FMenu.addAction(QString("&%1 %2").arg(++number).arg(name), this, [this, entry] { FOnClick(entry); });
    item->setToolTip(tr("Opens %1").arg(QString::fromStdString(entry)));
    FItems.push_back(item);
  }
}

}  // namespace dialogs
