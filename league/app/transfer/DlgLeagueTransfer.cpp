#include "league/app/transfer/DlgLeagueTransfer.h"

#include <QFileDialog>
#include <QMessageBox>

#include "desktop/Text.h"
#include "league/app/transfer/TransferFileFields.h"
#include "storage/teams/Organization.h"

namespace league {

TLeagTransDlg::TLeagTransDlg(const storage::TOrganization& organization, season::RLeagTransBuffer settings,
                             QWidget* parent)
    : TDlgBBCommonForm(parent), FSettings(std::move(settings)) {
  setWindowTitle(tr("Backup Organization"));
  SetHead(windowTitle(), {desktop::ToQString(organization.GetName())});
  SetHelpContext(49231);
  AddGroup(tr("&Boxscore Options"));
  AddRadioButtons<bool>(
      {{tr("Backup all files except boxscores"), false}, {tr("Backup all files including boxscores"), true}},
      FSettings.BackupAll);
  AddGroup(tr("&Farm Team Option"));
  FSettings.FarmTeams &= organization.HasFarm();
  AddCheckBox(tr("Include Farm Organization Rosters"), FSettings.FarmTeams)->setEnabled(organization.HasFarm());
  AddDefaultButton(tr("&Save As"));
  AddCancelButton();
}

void TLeagTransDlg::accept() {
  constexpr auto kind = season::TTransferKind::Backup;
  QFileDialog dialog(this, tr("Save Backup File"), ShowPath(FSettings.BackupPath), tr("Backup Files (*.BKP)"));
  dialog.setAcceptMode(QFileDialog::AcceptSave);
  dialog.setDefaultSuffix("BKP");
  dialog.selectFile(ShowPath(GetTransferFile(FSettings.BackupPath, FSettings.BackupFile, kind).filename()));
  if (dialog.exec() != QDialog::Accepted) return;

  const std::filesystem::path chosen = ToPath(dialog.selectedFiles().value(0));
  const bool hasExtension = ShowPath(chosen).endsWith(".BKP", Qt::CaseInsensitive);
  const std::string name = hasExtension ? chosen.stem() : chosen.filename();

  // With its extension, or in other letters, it may be a file that the user wasn't asked about.
  const std::filesystem::path file = GetTransferFile(chosen.parent_path(), name, kind);
  const QString question = tr("%1 already exists.\nDo you want to replace it?").arg(ShowPath(file.filename()));
  if (file != chosen && QFileInfo::exists(ShowPath(file)) &&
      QMessageBox::question(this, dialog.windowTitle(), question) != QMessageBox::Yes) {
    return;
  }
  FSettings.BackupPath = chosen.parent_path();
  FSettings.BackupFile = name;
  TDlgBBCommonForm::accept();
}

}  // namespace league
