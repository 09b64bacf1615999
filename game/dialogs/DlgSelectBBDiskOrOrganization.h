#pragma once

#include "dialogs/pickers/DlgSelectBBObject.h"

namespace game {

// Chooses a data disk, or an organization.
class TDlgSelectBBDiskOrOrganizationForm final : public dialogs::TDlgSelectBBObjectForm {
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

}  // namespace game
