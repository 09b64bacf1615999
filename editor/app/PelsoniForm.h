#pragma once

#include <functional>
#include <string>
#include <vector>

#include <QPointer>
#include <QTimer>

#include "editor/app/common/EditorFrame.h"

namespace editor {

class TCommonEditForm;
class TEditDataDisk;
class TEditOrganization;
class TPlayerEditWindow;
class TTeamEditWindow;

// The editor's main window. It edits nothing itself: it opens the windows, shows their menus, and saves the disks.
class TPelsoniForm final : public TEditorFrame, private TChangeObserver {
  Q_OBJECT

public:
  TPelsoniForm(storage::TBaseballProfile& settings, storage::TDataDiskCollection& disks,
               reports::TReportPrinter& printer);
  ~TPelsoniForm() override;

  TEditDataDisk& OpenDataDisk(TDataDisk& disk);
  TEditOrganization& OpenOrganization(TOrganization& organization);
  TPlayerEditWindow& OpenPlayerList(TOrganization& organization);
  TTeamEditWindow& OpenTeam(TTeam& team);

  void WMDataDiskEdit(TDataDisk& disk) override { OpenDataDisk(disk); }
  void WMOrganizationEdit(TOrganization& organization) override { OpenOrganization(organization); }
  void WMPlayerListEdit(TOrganization& organization) override { OpenPlayerList(organization); }
  void WMTeamRosterEdit(TTeam& team, bool withFarm) override;
  void WMTeamLineupEdit(TTeam& team) override;
  void WMDspRptCompRoster(TBBComponent& component) override;
  void WMDspRptTeamRoster(TTeam& team) override;
  void WMDspRptTeamLineup(TTeam& team) override;
  void WMDspRptTeamStatus(TTeam& team) override;
  void WMDspRptInjury(TOrganization& organization) override;
  void WMDspRptDrafted(TOrganization& organization) override;
  void WMDspRptWaiver(TOrganization& organization) override;
  void WMDspRptPlayer(const tCompPlayerRec& player) override;

  void WMExportOrganization(TOrganization& organization) override;
  void WMExportLeagDivTm(TBBComponent& component) override;
  void WMExportPlayer(const tCopyObject& players, bool toTeam) override;

  bool SaveDisk(TDataDisk& disk) override;
  TDraft* FindDraft(const TOrganization& organization) const override;
  bool IsComputerDrafting() const override;

protected:
  bool CanClose() override;

private:
  // The one window of this kind for that disk or component.
  template <class TWindow, class TSubject>
  TWindow& Open(std::string_view kind, TSubject& subject);

  void AddMenus();
  QAction& AddDiskCommands();
  void ShowChildMenus();
  void MoveSelectionOff(const TBBComponent& removed);
  void ShowChangesSoon();
  void WMComponentChange(TComponentChange change, TBBComponent& component) override;
  void WMPlayerChange(TPlayerChange, const tCompPlayerRec&) override { ShowChangesSoon(); }
  void WMRefreshData() override { ShowChangesSoon(); }
  void WMDRNewDraftReport(TOrganization&, TDraftKind) override { ShowChangesSoon(); }
  void WMSavedListChanged(TDataDisk&, const std::string&, const void*) override { ShowChangesSoon(); }

  // None: the user has cancelled.
  TDataDisk* SelectDataDisk();
  TOrganization* SelectOrganization();
  TTeam* SelectTeam();

  std::vector<TDraft*> GetDrafts() const;
  TDataDisk* FindChangedDisk() const;
  TEditDataDisk* GetActiveDiskWindow() const;
  void LoadDataDisk();
  void OpenRecent(const std::string& entry);
  void SaveAll();
  void CreateDataDisk();
  void EditVoslinOptions();
  void DeleteDataDisk(TDataDisk& disk);

  QAction *FSaveItem = nullptr, *FCreateItem = nullptr, *FDeleteItem = nullptr;  // some windows hide them
  dialogs::TRecentMenu* FRecent = nullptr;
  std::vector<QPointer<QMenu>> FChildMenus;  // that stand in the bar
  QTimer FChangesTimer;
};

template <class TWindow, class TSubject>
TWindow& TPelsoniForm::Open(std::string_view kind, TSubject& subject) {
  const auto create = [&] { return std::make_unique<TWindow>(*this, subject); };
  return static_cast<TWindow&>(*GetArea().OpenChild(MakeWindowKey(kind, storage::GetComponentKey(subject)), create));
}

}  // namespace editor
