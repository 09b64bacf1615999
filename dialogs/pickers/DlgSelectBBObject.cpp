#include "dialogs/pickers/DlgSelectBBObject.h"

#include <QMessageBox>
#include <QTimer>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "dialogs/pickers/DlgInstallDataDisk.h"
#include "platform/Files.h"
#include "storage/teams/Organization.h"

namespace dialogs {

using desktop::ToQString;

TDlgSelectBBObjectForm::TDlgSelectBBObjectForm(storage::TDataDiskCollection& disks, storage::TBaseballProfile& settings,
                                               QWidget* parent)
    : TDlgBBCommonForm(parent), FDisks(disks), FSettings(settings) {}

void TDlgSelectBBObjectForm::BuildControls() {
  FDataDisks = new QComboBox;
  FOrganizations = new QComboBox;
  FStandings = new TStandingsList;
  FDataDiskGroup = AddList(tr("Data Disk"), FDataDisks);
  FOrganizationGroup = AddList(tr("Organization"), FOrganizations);
  FDataDisks->setPlaceholderText(tr("Choose a data disk"));
  FOrganizations->setPlaceholderText(tr("Choose an organization"));
  connect(FDataDisks, &QComboBox::currentIndexChanged, this, &TDlgSelectBBObjectForm::FillOrganizationList);
  connect(FOrganizations, &QComboBox::currentIndexChanged, this, &TDlgSelectBBObjectForm::FillStandingsList);
}

QGroupBox* TDlgSelectBBObjectForm::AddList(const QString& title, QComboBox* list) {
  AddGroup(title)->addRow(list);
  return qobject_cast<QGroupBox*>(list->parentWidget());
}

void TDlgSelectBBObjectForm::AddStandings() {
  GetBody()->addWidget(FStandings, 1);
  connect(AddButton(tr("&Install Data Disk")), &QPushButton::clicked, this, &TDlgSelectBBObjectForm::InstallDataDisk);
  AddOKAndCancel();
}

void TDlgSelectBBObjectForm::InstallDataDisk() {
  TDlgInstallDataDiskForm dialog(FDisks, FSettings, this);
  if (dialog.exec() == Accepted) ResetControls();
}

void TDlgSelectBBObjectForm::LoadDefaultSelection(std::string_view section) {
  FSelection.LoadDefaults(FSettings, section, FDisks);
}

void TDlgSelectBBObjectForm::SaveDefaultSelection(std::string_view section) {
  FSelection.SaveDefaults(FSettings, section, FDisks);
}

void TDlgSelectBBObjectForm::SetDataDisk(const storage::TDataDisk* disk) {
  if (!disk || disk != GetDataDisk()) FSelection.Set(disk, nullptr);
}

void TDlgSelectBBObjectForm::SetOrganization(const storage::TOrganization* organization) {
  FSelection.Set(organization ? &organization->GetDataDisk() : GetDataDisk(), organization);
}

storage::TDataDisk* TDlgSelectBBObjectForm::GetSelectedDataDisk() const {
  return FDisks.FindDataDiskByNumber(FDataDisks->currentData().toInt());
}

storage::TOrganization* TDlgSelectBBObjectForm::GetSelectedOrganization() const {
  const storage::TDataDisk* disk = GetSelectedDataDisk();
  const auto id = static_cast<storage::TOrganizationId>(FOrganizations->currentData().toInt());
  return disk ? disk->FindOrganization(id) : nullptr;
}

void TDlgSelectBBObjectForm::FillDataDiskList() {
  const QSignalBlocker blocker(FDataDisks);
  FDataDisks->clear();
  for (const auto& disk : FDisks.GetDataDiskList()) {
    FDataDisks->addItem(ToQString(GetDataDiskLine(*disk)), disk->GetNumber());
  }
  FDataDisks->model()->sort(0);
  const storage::TDataDisk* current = GetDataDisk();
  FDataDisks->setCurrentIndex(current ? FDataDisks->findData(current->GetNumber()) : -1);
}

void TDlgSelectBBObjectForm::FillOrganizationList() {
  const storage::TDataDisk* disk = GetSelectedDataDisk();
  const storage::TOrganization* current = GetOrganization();
  const QSignalBlocker blocker(FOrganizations);
  FOrganizations->clear();
  int chosen = disk && disk->GetOrganizations().size() == 1 ? 0 : -1;
  if (disk) {
    for (const auto& organization : disk->GetOrganizations()) {
      if (organization.get() == current) chosen = FOrganizations->count();
      FOrganizations->addItem(ToQString(organization->GetName()), ToInt(organization->GetOrganizationId()));
    }
  }
  FOrganizations->setCurrentIndex(chosen);
  FillStandingsList();
}

void TDlgSelectBBObjectForm::FillStandingsList() {
  FStandings->Fill(GetSelectedOrganization());
  SelectionChanged();
  QTimer::singleShot(0, this, &TDlgSelectBBObjectForm::TellFailures);  // once the dialog is open behind it
}

void TDlgSelectBBObjectForm::TellFailures() {
  if (!isVisible()) return;
  QStringList failures;
  for (const std::string& failure : FDisks.TakeFailures(GetSelectedDataDisk())) {
    failures.append(QString::fromStdString(failure));
  }
  if (failures.isEmpty()) return;
  QMessageBox::warning(this, windowTitle(),
                       tr("These could not be read and were left out:") + "\n\n" + failures.join('\n'));
}

void TDlgSelectBBObjectForm::ResetControls() {
  FDisks.OpenNewDataDisks();
  FillDataDiskList();
  FillOrganizationList();
  FDataDisks->setFocus();
}

void TDlgSelectBBObjectForm::StoreSelection() {
  FSelection.Set(GetSelectedDataDisk(), GetSelectedOrganization());
}

void TDlgSelectBBObjectForm::ClearReadOnlyAttributes(const std::filesystem::path& folder) {
  namespace fs = std::filesystem;
  for (const std::string& name : platform::FindFiles(folder, "*.DAT")) {
    const fs::path file = platform::FindInAnyCase(folder / name);
    std::error_code error;
    if ((fs::status(file, error).permissions() & fs::perms::owner_write) != fs::perms::none) continue;
    fs::permissions(file, fs::perms::owner_write, fs::perm_options::add, error);
    if (!error) continue;
    desktop::TMessageBoxes(this).Notify(platform::TNoticeKind::Error, "Error",
                                        "Problem resetting attributes.\r\n" + name + ": " + error.message());
  }
}

void TDlgSelectBBObjectForm::accept() {
  if (!ValidateSelection()) return;
  StoreSelection();
  QDialog::accept();
}

void TDlgSelectBBObjectForm::setVisible(bool visible) {
  const bool isShowing = visible && !isVisible();
  if (isShowing && !FDataDisks) BuildControls();
  if (isShowing) ResetControls();  // before the dialog gets its size
  TDlgBBCommonForm::setVisible(visible);
  if (!isShowing || FDataDisks->count() > 0) return;
  QTimer::singleShot(0, this, [this] {  // once the dialog is open behind it
    desktop::TMessageBoxes(this).Notify(
        platform::TNoticeKind::Information, "Important !",
        "No Data Disks have been installed.\r\rAfter closing this message,\rPress the 'Install Data Disk' button.\r\r"
        "then locate a Data Disk directory on your hard drive\ror on a floppy disk.");
  });
}

}  // namespace dialogs
