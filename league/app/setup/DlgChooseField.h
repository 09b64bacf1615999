#pragma once

#include <QListWidget>

#include "desktop/DlgBBCommon.h"
#include "league/app/setup/HomeFields.h"

namespace storage {
class TTeam;
}  // namespace storage

namespace league {

// "Team Home Field": one team's ballpark, with its picture. OK gives it to the team, and saves whether it is domed.
// Settings and team outlive the dialog.
class TChooseFieldDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TChooseFieldDialog(const storage::TBaseballProfile& settings, storage::TTeam& team, QWidget* parent = nullptr);

  void accept() override;

private:
  const storage::TFieldOptions* GetSelectedField() const;
  void ShowField();

  const storage::TBaseballProfile& FSettings;
  storage::TTeam& FTeam;
  THomeFields FFields;
  QListWidget* FList;  // "NONE", then the fields
  QLabel *FName, *FLocation, *FPicture;
  QCheckBox* FDomed;
};

}  // namespace league
