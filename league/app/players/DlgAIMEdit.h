#pragma once

#include <map>
#include <optional>

#include <QGroupBox>

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/app/players/PlayerStatusList.h"

namespace league {

// "Select Player To Edit": the records of the injury management, from which the user edits one after the other.
class TEditAIMDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // Without a team: all players. The schedule outlives the dialog, and its injury management is on.
  TEditAIMDialog(storage::TSchedule& schedule, storage::TAimRecordKind kind, const storage::TTeam* team,
                 QWidget* parent = nullptr);

  void accept() override;
  void reject() override;

signals:
  void PlayerReportRequested(const storage::TPlayer& player);

protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

private:
  void AddList();
  QWidget* MakeRoleBoxes();
  void AddButtons();
  void FillList();
  std::optional<std::size_t> GetSelected() const;

  template <class TDialog, class TWith>
  void EditSelected(const TWith& with);
  void EditPlayer();
  void PlaceOnList();
  void ShowStats();
  void ChangeSeasonFactors(bool fullSeason);
  void Save();

  TPlayerStatusList FPlayers;
  std::map<storage::TUsageRole, QCheckBox*> FRoles;
  QGroupBox* FListGroup;
  TLinesTable* FList;
  std::vector<std::size_t> FListed;  // the element of each line
};

}  // namespace league
