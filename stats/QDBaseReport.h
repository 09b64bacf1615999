#pragma once

#include <memory>

#include "frame/ReportChild.h"
#include "stats/reports/ReportCatalogue.h"

namespace stats {

// The window of one report. It keeps the component's key, and reads the files again when it is sorted.
class TQDBaseReportForm final : public frame::TReportChild {
  Q_OBJECT

public:
  // Disks and printer outlive it. Throws when the report can't be built.
  TQDBaseReportForm(storage::TDataDiskCollection& disks, reports::TReportPrinter& printer,
                    const storage::RComponentKey& component, const RReportRequest& request);

  // The same for two requests that one window serves.
  static std::string GetKey(const storage::RComponentKey& component, const RReportRequest& request);

  QString GetHelpCaption() const override { return tr("Help for %1").arg(TReportChild::GetHelpCaption()); }

  void SortBy(statistics::RSortOrder order);  // when it throws, what is shown stays

private:
  TQDBaseReportForm(storage::TDataDiskCollection& disks, reports::TReportPrinter& printer,
                    const storage::RComponentKey& component, const std::shared_ptr<RReportRequest>& request);

  void AskForOrder(const statistics::RSortList& list);

  std::shared_ptr<RReportRequest> FRequest;  // shared with the function that builds the report
};

}  // namespace stats
