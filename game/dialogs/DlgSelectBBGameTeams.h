#pragma once

#include "dialogs/pickers/DlgSelectBBObject.h"
#include "storage/season/Boxscore.h"

namespace game {

// Chooses the two teams of an exhibition game. They may come from different data disks.
class TDlgSelectBBGameTeamsForm final : public dialogs::TDlgSelectBBObjectForm {
  Q_OBJECT

public:
  TDlgSelectBBGameTeamsForm(storage::TDataDiskCollection& disks, storage::TBaseballProfile& settings,
                            QWidget* parent = nullptr);

  // None until they were chosen, and when they are gone.
  storage::TTeam* GetVisitingTeam() const { return GetDisks().FindTeam(FVisitors.Team); }
  storage::TTeam* GetHomeTeam() const { return GetDisks().FindTeam(FHome.Team); }

protected:
  void ResetControls() override;
  bool ValidateSelection() override;

private:
  // One of the two places. Its team is kept by names, as the organization is.
  struct RPlace {
    QRadioButton* Button;
    QLabel* Name;
    storage::RTeamKey Team;
  };

  RPlace AddPlace(QGridLayout* layout, int row, const QString& caption, const char* look);
  void ShowTeams();
  void ChooseTeam();
  void GoToHomeTeam();
  void ClearTeams();

  RPlace FVisitors, FHome;
};

}  // namespace game
