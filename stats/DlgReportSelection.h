#pragma once

#include <vector>

#include "desktop/DlgBBCommon.h"
#include "stats/reports/ReportSelection.h"

namespace stats {

// "Report Selection": which of the standard reports are wanted, on the screen or on paper.
class TReportSelectionDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  static constexpr int Print = 5;  // a result beside Accepted, which means Display

  TReportSelectionDlg(const QString& header, bool teamMode, QWidget* parent = nullptr);

  std::vector<RReportRequest> GetSelection() const;

private:
  std::vector<std::pair<RSelectionBox, QCheckBox*>> FBoxes;
};

}  // namespace stats
