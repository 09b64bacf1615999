#include "reports/ReportShell.h"

namespace reports {

void TReportsLine::AddReport(TReportShell report) {
  Parts.push_back({std::make_shared<const TReportShell>(std::move(report)), 0});
}

void TReportsLine::AddGap(int letters) {
  Parts.push_back({nullptr, letters});
}

void TReportShell::AddGap(double lines) {
  Add(TTitleLine{.SpacingFactor = lines});
}

std::string TReportShell::GetCreationText() const {
  return storage::DateText(FCreatedDate) + " " + storage::TimeText(FCreatedTime);
}

}  // namespace reports
