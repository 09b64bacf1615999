#include "dialogs/pickers/RecentMenu.h"

#include <set>

#include "desktop/Text.h"
#include "platform/Files.h"
#include "platform/Installation.h"
#include "platform/Text.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace dialogs {

namespace {

// Read from the disk, for it may not be open. Empty when that fails.
std::string GetOrganizationName(const RRecentEntry& entry) try {
  const storage::TDataDisk disk(platform::GetDataFolder(), entry.DataDisk);
  const storage::TOrganization* organization = disk.FindOrganization(entry.Organization);
  return organization ? organization->GetName() : "";
} catch (const std::exception&) {
  return "";
}

}  // namespace

TRecentMenu::TRecentMenu(QMenu& menu, TOnClick onClick, TOpens opens)
    : QObject(&menu), FMenu(menu), FOnClick(std::move(onClick)), FOpens(opens) {
  menu.setToolTipsVisible(true);
  connect(&menu, &QMenu::aboutToShow, this, &TRecentMenu::Rebuild);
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
  std::set<std::string> disks;
  for (const std::string& entry : entries) {
    const RRecentEntry recent = ParseRecentEntry(entry);
    const bool isListed = FOpens == TOpens::DataDisk ? disks.insert(platform::ToUpper(recent.DataDisk)).second
                                                     : recent.Organization != storage::TOrganizationId::None;
    if (!isListed) continue;
    const std::string organization = FOpens == TOpens::Organization ? GetOrganizationName(recent) : "";
    const std::string caption = recent.DataDisk + (organization.empty() ? "" : "\t" + organization);
    const QString name = desktop::ToQString(caption).replace('&', "&&");
    QAction* item =
        FMenu.addAction(QString("&%1 %2").arg(++number).arg(name), this, [this, entry] { FOnClick(entry); });
    item->setToolTip(tr("Opens %1").arg(QString::fromStdString(entry)));
    FItems.push_back(item);
  }
}

}  // namespace dialogs
