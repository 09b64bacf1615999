#include "game/dialogs/DlgSelectBBDiskOrOrganization.h"

namespace game {

TDlgSelectBBDiskOrOrganizationForm::TDlgSelectBBDiskOrOrganizationForm(storage::TDataDiskCollection& disks,
                                                                       storage::TBaseballProfile& settings,
                                                                       QWidget* parent)
    : dialogs::TDlgSelectBBObjectForm(disks, settings, parent) {
  SetHelpContext(49011);
  AddStandings();
}

void TDlgSelectBBDiskOrOrganizationForm::ResetControls() {
  dialogs::TDlgSelectBBObjectForm::ResetControls();
  const QString title = FSelectOrganization ? tr("Select Organization") : tr("Select Data Disk");
  setWindowTitle(title);
  SetHead(title);
  GetDataDiskGroup()->setTitle(FSelectOrganization ? tr("Current Data Disk") : tr("Selected Data Disk"));
  GetOrganizationGroup()->setTitle(FSelectOrganization ? tr("Selected Organization") : tr("Displayed Organization"));
}

}  // namespace game
