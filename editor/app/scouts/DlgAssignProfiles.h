#pragma once

#include <vector>

#include "editor/app/dialogs/DlgMatchLines.h"
#include "editor/scouts/Profiles.h"

namespace editor {

// Gives each team of an organization one of the profiles, or none. Only OK stores that; but a team whose profile is
// deleted from here loses it at once.
class TDlgAssignProfilesForm : public TDlgMatchLinesForm {
  Q_OBJECT

public:
  void accept() override;

protected:
  struct RWords {
    QString Caption, Note;
    QString Column, Nobody;  // beside the teams
    QString List, EditButton;
    int HelpTopic;
  };
  struct RProfile {
    int Number;
    QString Text;
  };

  TDlgAssignProfilesForm(TProfiles& profiles, TOrganization& organization, RWords words, QWidget* parent);
  void Begin();  // the last constructor calls it

  // Profiles go by their numbers; NoProfile is none.
  virtual std::vector<RProfile> ListProfiles() const = 0;
  virtual int GetAssigned(const TTeam& team) const = 0;
  virtual void Assign(TTeam& team, int profile) = 0;
  virtual void RunEditor(int profile) = 0;

  TProfiles& FProfiles;

private:
  struct RSlot {
    TTeam* Team;
    int Stored, Chosen;
  };

  void Reset();
  void EditProfiles();
  const RProfile* FindListed(int profile) const;
  void ShowLists() override;
  void Match(std::size_t place, std::size_t choice) override { FSlots.at(place).Chosen = FListed.at(choice).Number; }
  void Unmatch(std::size_t place) override;

  TOrganization& FOrganization;
  RWords FWords;
  std::vector<RProfile> FListed;
  std::vector<RSlot> FSlots;
};

class TAssignScoutDlg final : public TDlgAssignProfilesForm {
public:
  TAssignScoutDlg(TProfiles& profiles, TOrganization& organization, QWidget* parent = nullptr);

private:
  std::vector<RProfile> ListProfiles() const override;
  int GetAssigned(const TTeam& team) const override { return FProfiles.GetScout(team).Number; }
  void Assign(TTeam& team, int profile) override { AssignScout(team, FProfiles.GetScout(profile)); }
  void RunEditor(int profile) override;
};

class TAssignGMDlg final : public TDlgAssignProfilesForm {
public:
  TAssignGMDlg(TProfiles& profiles, TOrganization& organization, QWidget* parent = nullptr);

private:
  std::vector<RProfile> ListProfiles() const override;
  int GetAssigned(const TTeam& team) const override;
  void Assign(TTeam& team, int profile) override { AssignGM(team, FProfiles.GetGMProfiles().Find(profile)); }
  void RunEditor(int profile) override;
};

}  // namespace editor
