#include "editor/app/scouts/DlgAssignProfiles.h"

#include "desktop/Text.h"
#include "editor/app/scouts/DlgEditGM.h"
#include "editor/app/scouts/DlgEditScout.h"

namespace editor {

using desktop::ToQString;

TDlgAssignProfilesForm::TDlgAssignProfilesForm(TProfiles& profiles, TOrganization& organization, RWords words,
                                               QWidget* parent)
    : TDlgMatchLinesForm(words.Caption, words.HelpTopic, parent),
      FProfiles(profiles),
      FOrganization(organization),
      FWords(std::move(words)) {
  SetHead(windowTitle(), {ToQString(organization.GetName()), FWords.Note});
  GetPlaces().EmptyText = tr("This organization has no teams.");
  AddMatchButtons(tr("&Assign"), tr("&UnAssign"));
  AddMiddleButton(FWords.EditButton, [this] { EditProfiles(); });
  AddResetButton([this] { Reset(); });
}

void TDlgAssignProfilesForm::Begin() {
  Reset();
  Finish();
}

void TDlgAssignProfilesForm::Reset() {
  FListed = ListProfiles();
  FSlots.clear();
  for (TBBComponent* component : FOrganization.CreateComponentList(TComponentKind::Team)) {
    TTeam* team = AsTeam(component);
    FSlots.push_back({team, GetAssigned(*team), GetAssigned(*team)});
  }
}

const TDlgAssignProfilesForm::RProfile* TDlgAssignProfilesForm::FindListed(int profile) const {
  const auto found = std::ranges::find(FListed, profile, &RProfile::Number);
  return found == FListed.end() ? nullptr : &*found;
}

void TDlgAssignProfilesForm::ShowLists() {
  std::vector<QStringList> teams, profiles;
  for (const RSlot& slot : FSlots) {
    const RProfile* profile = FindListed(slot.Chosen);
    teams.push_back({ToQString(GetFullName(*slot.Team)), profile ? profile->Text : FWords.Nobody});
  }
  for (const RProfile& profile : FListed) profiles.push_back({profile.Text});
  GetPlaces().Fill({{tr("Team"), false, true}, {FWords.Column, false, true}}, std::move(teams));
  GetChoices().Fill({{FWords.List, false, true}}, std::move(profiles));
}

void TDlgAssignProfilesForm::Unmatch(std::size_t place) {
  FSlots.at(place).Chosen = NoProfile;
}

void TDlgAssignProfilesForm::EditProfiles() {
  RunEditor(FListed.at(static_cast<std::size_t>(GetChoices().GetCurrentRow().value_or(0))).Number);
  FListed = ListProfiles();
  for (RSlot& slot : FSlots) {
    if (slot.Stored != NoProfile && !FindListed(slot.Stored)) Assign(*slot.Team, slot.Stored = NoProfile);
  }
  ShowLists();
}

// Choices that the user hasn't touched stay, even the number of a profile whose file can't be read today.
void TDlgAssignProfilesForm::accept() {
  for (const RSlot& slot : FSlots) {
    if (slot.Chosen != slot.Stored) Assign(*slot.Team, slot.Chosen);
  }
  QDialog::accept();
}

TAssignScoutDlg::TAssignScoutDlg(TProfiles& profiles, TOrganization& organization, QWidget* parent)
    : TDlgAssignProfilesForm(profiles, organization,
                             {.Caption = tr("Assign Scouts to Teams"),
                              .Note = tr("NOTE: DEFAULT Scout is used when no scout assigned."),
                              .Column = tr("Scout"),
                              .Nobody = ToQString(DefaultProfileName),
                              .List = tr("Scouts"),
                              .EditButton = tr("&Edit Scouts"),
                              .HelpTopic = 49348},
                             parent) {
  Begin();
}

std::vector<TAssignScoutDlg::RProfile> TAssignScoutDlg::ListProfiles() const {
  std::vector<RProfile> listed;
  for (const tUserScout& scout : FProfiles.GetScoutProfiles().GetAll()) {
    listed.push_back({scout.Number, ToQString(scout.Name)});
  }
  return listed;
}

void TAssignScoutDlg::RunEditor(int profile) {
  TEditScoutDlg(FProfiles, TProfileUse::Edit, profile, this).exec();
}

TAssignGMDlg::TAssignGMDlg(TProfiles& profiles, TOrganization& organization, QWidget* parent)
    : TDlgAssignProfilesForm(
          profiles, organization,
          {.Caption = tr("Assigning General Managers to Teams"),
           .Note = tr("(P), (A), or (B) GMs automatically draft a player. (M) GM will recommend a player."),
           .Column = tr("General Manager"),
           .Nobody = tr("Manual"),
           .List = tr("General Managers"),
           .EditButton = tr("&Edit GMs"),
           .HelpTopic = 49354},
          parent) {
  Begin();
}

std::vector<TAssignGMDlg::RProfile> TAssignGMDlg::ListProfiles() const {
  std::vector<RProfile> listed;
  for (const tUserGM& manager : FProfiles.GetGMProfiles().GetAll()) {
    listed.push_back({manager.Number, QString("(%1) ").arg(manager.GetTypeLetter()) + ToQString(manager.Name)});
  }
  return listed;
}

int TAssignGMDlg::GetAssigned(const TTeam& team) const {
  const tUserGM* manager = FProfiles.FindGM(team);
  return manager ? manager->Number : NoProfile;
}

void TAssignGMDlg::RunEditor(int profile) {
  TEditGMDlg(FProfiles, TProfileUse::Edit, profile, this).exec();
}

}  // namespace editor
