#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/DateField.h"
#include "league/app/dialogs/RangeField.h"
#include "league/app/players/PlayerStatusList.h"

namespace league {

// "Place Player on Disabled List": on which one, from when and for how long.
class TDisabledListDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TDisabledListDlg(const tPlyrListElement& player, const storage::TSchedule& schedule, QWidget* parent = nullptr);

  storage::TPlayerAPMStatus GetStatus() const;

  void accept() override;

private:
  int GetListDays() const;

  storage::TPlayerAPMStatus FStatus;
  int FInjuryDays;  // 0: he isn't out
  storage::TRestriction FList;
  TDateField* FPlaced;
  TRangeField* FDays;
};

}  // namespace league
