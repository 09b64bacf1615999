#pragma once

#include "desktop/DlgBBCommon.h"
#include "storage/disks/DataDisks.h"
#include "storage/disks/InstallDataDisk.h"

namespace dialogs {

// Installs the season in a folder as a data disk.
class TDlgInstallDataDiskForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TDlgInstallDataDiskForm(storage::TDataDiskCollection& disks, storage::TBaseballProfile& settings,
                          QWidget* parent = nullptr);

  void SelectFolder(const std::filesystem::path& folder);

  void accept() override;  // installs the disk and adds it to the others

private:
  void Browse();

  storage::TDataDiskCollection& FDisks;
  storage::TBaseballProfile& FSettings;
  storage::RInstallOffer FOffer;

  QLabel* FPath;
  QLineEdit *FName, *FDescription;
  QLabel *FStatus, *FWayOut = nullptr;
  QPushButton* FInstall;
};

}  // namespace dialogs
