#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/season/transfer/OrganizationDisk.h"

namespace league {

// Name and description of the data disk for a league of several people.
class TLeagueDDDialog final : public desktop::TDlgBBCommonForm {
public:
  explicit TLeagueDDDialog(QWidget* parent = nullptr);

  season::tDDNameTransObject GetNames() const;
  void accept() override;

private:
  QLineEdit *FName, *FDescription;
};

}  // namespace league
