#include "dialogs/pickers/DlgSelectBBSubComponent.h"

#include "desktop/Text.h"

namespace dialogs {

TDlgSelectBBSubComponentForm::TDlgSelectBBSubComponentForm(storage::TDataDiskCollection& disks,
                                                           storage::TBaseballProfile& settings, QWidget* parent)
    : TDlgSelectBBObjectForm(disks, settings, parent) {}

void TDlgSelectBBSubComponentForm::BuildControls() {
  TDlgSelectBBObjectForm::BuildControls();
  AddStandings();
  FComponentText = new QLabel;
  AddGroup(tr("Team"))->addRow(FComponentText);
  FComponentGroup = qobject_cast<QGroupBox*>(FComponentText->parentWidget());
  connect(GetStandingsList(), &TStandingsList::StandingChosen, this, &TDlgSelectBBSubComponentForm::SelectionChanged);
  connect(GetStandingsList(), &TStandingsList::itemDoubleClicked, this, &QDialog::accept);
}

bool TDlgSelectBBSubComponentForm::Select(TSelectionLevel level) {
  SetLevel(level);
  SetOptions(1u << static_cast<int>(level));
  return exec() == Accepted;
}

storage::TBBComponent* TDlgSelectBBSubComponentForm::GetComponent() const {
  return FindComponentInDataDisks(GetDisks(), FComponent);
}

storage::TTeam* TDlgSelectBBSubComponentForm::GetSelectedTeam() const {
  return static_cast<storage::TTeam*>(FindComponentInDataDisks(GetDisks(), FTeam));
}

void TDlgSelectBBSubComponentForm::SetComponent(const storage::TBBComponent* component) {
  if (!component) return;
  FComponent = GetComponentKey(*component);
  if (const storage::TBBComponent* installed = GetComponent()) {
    SetOrganization(&installed->GetOrganization());
  } else {
    SetDataDisk(nullptr);
  }
}

void TDlgSelectBBSubComponentForm::ResetControls() {
  TDlgSelectBBObjectForm::ResetControls();
  ShowCaptions();
  SetHelpTopic(GetHelpTopic());
  if (GetSelectedOrganization() && GetSelectedDataDisk()->GetName() == FComponent.Disk) {
    GetStandingsList()->SelectComponent(GetComponent());
  }
  if (FLevel > TSelectionLevel::Organization && GetSelectedOrganization()) GetStandingsList()->setFocus();
  SelectionChanged();
}

void TDlgSelectBBSubComponentForm::ShowCaptions() {
  QStringList kinds;
  if (FOptions & OfferLeague) kinds << tr("League");
  if (FOptions & OfferDivision) kinds << tr("Division");
  if (FOptions & OfferTeam) kinds << tr("Team");
  FComponentGroup->setTitle(kinds.size() == 1 ? tr("Selected %1").arg(kinds.first()) : tr("Selected Component"));
  FComponentGroup->setVisible(FLevel > TSelectionLevel::Organization);

  const QString last = kinds.empty() ? tr("Data Disk") : kinds.takeLast();
  setWindowTitle(kinds.empty() ? tr("Select %1").arg(last) : tr("Select %1 or %2").arg(kinds.join(", "), last));

  const QString tasks[] = {tr("Choose a data disk."), tr("Choose a data disk, then one of its organizations."),
                           tr("Choose an organization, then a league in its standings."),
                           tr("Choose an organization, then a division in its standings."),
                           tr("Choose an organization, then a team in its standings.")};
  SetHead(FLevel == TSelectionLevel::Organization ? tr("Select Organization") : windowTitle(),
          {tasks[static_cast<int>(FLevel)]});
}

int TDlgSelectBBSubComponentForm::GetHelpTopic() const {
  constexpr int DataDiskTopic = 49011, OrganizationTopic = 49012, LeagueTopic = 49013, DivisionTopic = 49014,
                TeamTopic = 49015;
  if (FOptions & OfferTeam) return TeamTopic;
  if (FOptions & OfferDivision) return DivisionTopic;
  if (FOptions & OfferLeague) return LeagueTopic;
  return FLevel == TSelectionLevel::Organization ? OrganizationTopic : DataDiskTopic;
}

const storage::TBBComponent* TDlgSelectBBSubComponentForm::GetShownComponent() const {
  const statistics::TStanding* line = GetSelectedStanding();
  switch (FLevel) {
    case TSelectionLevel::Organization: return GetSelectedOrganization();
    case TSelectionLevel::League: return line ? line->Component->GetConference() : nullptr;
    case TSelectionLevel::Division: return line ? line->Component->GetDivision() : nullptr;
    case TSelectionLevel::Team: return line ? line->Team() : nullptr;
    default: return nullptr;
  }
}

void TDlgSelectBBSubComponentForm::SelectionChanged() {
  const storage::TBBComponent* component = GetShownComponent();
  FComponentText->setText(
      component ? desktop::ToQString(FormatTeamCaption(component->GetLongName(), component->GetOrganization())) : "");
}

QWidget* TDlgSelectBBSubComponentForm::FindOpenChoice() const {
  if (!GetSelectedDataDisk()) return GetDataDiskGroup()->findChild<QComboBox*>();
  if (FLevel == TSelectionLevel::DataDisk || GetShownComponent()) return nullptr;
  if (!GetSelectedOrganization()) return GetOrganizationGroup()->findChild<QComboBox*>();
  return GetStandingsList();
}

bool TDlgSelectBBSubComponentForm::ValidateSelection() {
  if (QWidget* open = FindOpenChoice()) {
    open->setFocus();
    return false;
  }
  if (!FCheck || !GetSelectedOrganization() || FCheck(*GetSelectedOrganization())) return true;
  ResetControls();
  return false;
}

void TDlgSelectBBSubComponentForm::StoreSelection() {
  TDlgSelectBBObjectForm::StoreSelection();
  ClearComponent();
  if (const storage::TBBComponent* component = GetShownComponent()) FComponent = GetComponentKey(*component);
  const statistics::TStanding* line = GetSelectedStanding();
  if (line && line->Team()) FTeam = GetComponentKey(*line->Team());
  ClearReadOnlyAttributes(GetSelectedDataDisk()->GetFolder());
}

}  // namespace dialogs
