#pragma once

#include "dialogs/DlgSelectBBObject.h"

namespace dialogs {

// Chooses a data disk, or an organization.
class TDlgSelectBBDiskOrOrganizationForm final : public TDlgSelectBBObjectForm {
  Q_OBJECT

public:
  TDlgSelectBBDiskOrOrganizationForm(storage::TDataDiskCollection& disks, storage::TBaseballProfile& settings,
                                     QWidget* parent = nullptr);

  void SetSelectOrganization(bool on) { FSelectOrganization = on; }  // before it is shown; else a data disk

protected:
  void ResetControls() override;
  bool ValidateSelection() override { return true; }

private:
  bool FSelectOrganization = false;
};

}  // namespace dialogs
