#pragma once

#include "desktop/DlgBBCommon.h"
#include "dialogs/StatisticList.h"

namespace dialogs {

// "Sort By": the statistic and the direction in which a report lists its rows.
class TReportSortDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TReportSortDialog(const statistics::RSortList& list, statistics::RSortOrder current, QWidget* parent = nullptr);

  statistics::RSortOrder GetOrder() const { return {RSDStatList->GetSelected(), RSDDirection->isChecked()}; }

private:
  TStatisticList* RSDStatList;
  QCheckBox* RSDDirection;
};

}  // namespace dialogs
