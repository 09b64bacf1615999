#pragma once

#include "editor/app/dialogs/DlgMatchLines.h"
#include "editor/leagues/Farms.h"

namespace editor {

// Pairs the teams of an organization with those of its farm, by buttons or by dragging. OK writes the links.
class TAffiliateTeamsDialog final : public TDlgMatchLinesForm {
  Q_OBJECT

public:
  explicit TAffiliateTeamsDialog(TOrganization& main, QWidget* parent = nullptr);

  void accept() override;

private:
  void ShowLists() override;
  void Match(std::size_t place, std::size_t choice) override;
  void Unmatch(std::size_t place) override;
  void EndAffiliation();

  TOrganization& FMain;
  TFarmMatches FMatches;
};

}  // namespace editor
