// The menus of the editor's main window.
#include <QMenuBar>

#include "desktop/Text.h"
#include "editor/app/PelsoniForm.h"
#include "editor/app/reports/DRDisplayReport.h"
#include "editor/app/scouts/ScoutDialogs.h"
#include "editor/app/windows/EditDataDisk.h"

namespace editor {

namespace {

QString WithDiskName(const QString& caption, const TDataDisk* disk) {
  return disk ? caption + '\t' + desktop::ToQString(disk->GetName()).replace("&", "&&") : caption;
}

}  // namespace

// Gives the button for saving. It is a command of its own, which stays while the menu's item is hidden.
QAction& TPelsoniForm::AddDiskCommands() {
  const auto getShownDisk = [this] { return GetActiveDiskWindow() ? &GetActiveDiskWindow()->GetDataDisk() : nullptr; };
  const desktop::RMenuCommand save{
      .Menu = "&Select",
      .Caption = "&Save Data Disk",
      .Act = [this] { SaveAll(); },
      .IsPossible = [this] { return FindChangedDisk() != nullptr; },
      .GetCaption = [this] { return WithDiskName(tr("&Save Data Disk"), FindChangedDisk()); }};
  desktop::TCommandMenus& menus = GetMenus();
  FSaveItem = menus.Add(save);
  FCreateItem = menus.Add({"&Select", "&Create Data Disk", "", [this] { CreateDataDisk(); }});
  FDeleteItem = menus.Add({.Menu = "&Select",
                           .Caption = "Delete Data Dis&k",
                           .Act = [=, this] { DeleteDataDisk(*getShownDisk()); },
                           .IsPossible = [=] { return getShownDisk() != nullptr; },
                           .GetCaption = [=] { return WithDiskName(tr("Delete Data Dis&k"), getShownDisk()); }});
  QAction* button = menus.Add(save);
  menus.GetMenu("&Select").removeAction(button);
  return *button;
}

void TPelsoniForm::AddMenus() {
  const auto withTeam = [this](std::function<void(TTeam&)> open) {
    return [this, open] {
      if (TTeam* team = SelectTeam()) open(*team);
    };
  };
  desktop::TCommandMenus& menus = GetMenus();
  QAction* load = menus.Add({"&Select", "Load &Data Disk", "Ctrl+O", [this] { LoadDataDisk(); }});
  QAction& save = AddDiskCommands();
  const desktop::RMenuCommand commands[] = {
      {"&Select", nullptr},
      {"&Select", "&Organization", "",
       [this] {
         if (TOrganization* organization = SelectOrganization()) OpenOrganization(*organization);
       }},
      {"&Select", "Team &Roster", "", withTeam([this](TTeam& team) { OpenTeam(team); })},
      {"&Select", "Team &Lineup", "", withTeam([this](TTeam& team) { WMTeamLineupEdit(team); })},
      {"&Select", nullptr},
      {"&Select", "Prin&ter Setup", "", [this] { GetPrinter().SetUp(this); }},
      {"&Select", "E&xit", "Alt+F4", [this] { close(); }},
      {"&Options", "&Preferences", "", [this] { EditPreferences(); }},
      {"&Options", "Voslin &Optimizer", "", [this] { EditVoslinOptions(); }},
      {"&Options", "Player &Transfer", "", [this] { EditTransferOptions(); }},
      {"&Options", "Edit &Scout", "", [this] { EditScouts(*this); }},
      {"&Options", "Edit &GM", "", [this] { EditGMs(*this); }},
  };
  for (const desktop::RMenuCommand& command : commands) menus.Add(command);
  FRecent = new dialogs::TRecentMenu(
      menus.GetMenu("&Select"), [this](const std::string& entry) { OpenRecent(entry); },
      dialogs::TRecentMenu::TOpens::DataDisk);
  AddWindowMenu("Close &All");
  AddHelpMenu({.Caption = "&Draft", .Topic = 49320, .HowDoITopic = 49321, .WhatsNewTopic = 49342});
  AddToolBar(*load, save);
  ShowChildMenus();
}

// Those of the active window stand between "Select" and "Options".
void TPelsoniForm::ShowChildMenus() {
  auto* child = dynamic_cast<TCommonEditForm*>(GetArea().GetActiveChild());
  for (const QPointer<QMenu>& menu : std::exchange(FChildMenus, {})) {
    if (menu) menuBar()->removeAction(menu->menuAction());
  }
  const bool isReport = dynamic_cast<TDRDisplayReportForm*>(child);
  FSaveItem->setVisible(!isReport);
  FCreateItem->setVisible(!isReport);
  FDeleteItem->setVisible(GetActiveDiskWindow());
  GetMenus().Refresh();
  if (!child) return;
  for (QMenu* menu : child->GetMenus().GetBarMenus()) {
    menuBar()->insertMenu(GetMenus().GetMenu("&Options").menuAction(), menu);
    FChildMenus.emplace_back(menu);
  }
  child->GetMenus().Refresh();
}

}  // namespace editor
