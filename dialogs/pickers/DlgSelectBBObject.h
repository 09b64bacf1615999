#pragma once

#include <filesystem>
#include <string_view>

#include <QComboBox>
#include <QGroupBox>

#include "desktop/DlgBBCommon.h"
#include "dialogs/pickers/Selection.h"
#include "dialogs/pickers/StandingsList.h"
#include "storage/disks/DataDisks.h"

namespace dialogs {

// What all pickers have in common: an installed data disk, an organization on it, and the lines of its standings. What
// was chosen stays between two showings. The disks outlive the picker, and nobody removes one while it is open.
class TDlgSelectBBObjectForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  void LoadDefaultSelection(std::string_view section);
  void SaveDefaultSelection(std::string_view section);

  // What was chosen last; none when it is gone.
  storage::TDataDisk* GetDataDisk() const { return FSelection.GetDataDisk(FDisks); }
  storage::TOrganization* GetOrganization() const { return FSelection.GetOrganization(FDisks); }
  void SetDataDisk(const storage::TDataDisk* disk);  // another disk than before: no organization
  void SetOrganization(const storage::TOrganization* organization);

  // Data disks that were copied from a read-only medium have such files. Each failure is shown.
  void ClearReadOnlyAttributes(const std::filesystem::path& folder);

  void setVisible(bool visible) override;
  void accept() override;

protected:
  TDlgSelectBBObjectForm(storage::TDataDiskCollection& disks, storage::TBaseballProfile& settings, QWidget* parent);
  void AddStandings();  // below the groups, and the buttons

  // Shows what was chosen last.
  virtual void ResetControls();
  virtual void SelectionChanged() {}  // another disk or organization is shown
  // Whether the dialog may close with what it shows now. If not, it leads the user to what is missing.
  virtual bool ValidateSelection() = 0;
  virtual void StoreSelection();

  storage::TDataDiskCollection& GetDisks() const { return FDisks; }
  storage::TDataDisk* GetSelectedDataDisk() const;
  storage::TOrganization* GetSelectedOrganization() const;
  const statistics::TStanding* GetSelectedStanding() const { return FStandings->GetSelectedStanding(); }

  QGroupBox* GetDataDiskGroup() const { return FDataDiskGroup; }
  QGroupBox* GetOrganizationGroup() const { return FOrganizationGroup; }
  TStandingsList* GetStandingsList() const { return FStandings; }

private:
  QGroupBox* AddList(const QString& title, QComboBox* list);
  void InstallDataDisk();
  void FillDataDiskList();
  void FillOrganizationList();
  void FillStandingsList();
  void TellFailures();

  storage::TDataDiskCollection& FDisks;
  storage::TBaseballProfile& FSettings;
  TSelection FSelection;
  QComboBox* FDataDisks;
  QComboBox* FOrganizations;
  QGroupBox *FDataDiskGroup, *FOrganizationGroup;
  TStandingsList* FStandings;
};

}  // namespace dialogs
