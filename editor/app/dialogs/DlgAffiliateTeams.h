#pragma once

#include "desktop/DlgBBCommon.h"
#include "editor/app/dialogs/PaperTable.h"
#include "editor/leagues/Farms.h"

namespace editor {

// Pairs the teams of an organization with those of its farm, by buttons or by dragging. OK writes the links.
class TAffiliateTeamsDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TAffiliateTeamsDialog(TOrganization& main, QWidget* parent = nullptr);

  void accept() override;

private:
  void AddLists();
  void ShowMatches();
  void Match(bool withFarmTeam);  // the main team that is selected; then the next one is
  void EndAffiliation();

  TOrganization& FMain;
  TFarmMatches FMatches;
  TPaperTable *FMainTeams, *FFarmTeams;
};

}  // namespace editor
