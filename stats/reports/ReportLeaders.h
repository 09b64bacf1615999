#pragma once

#include "reports/ReportShell.h"

namespace storage {
class TBBComponent;
}  // namespace storage

// The ten players who lead a component in each of a fixed list of categories, two categories side by side.
namespace stats {

struct tBattingLeadersReport : reports::TReportShell {
  explicit tBattingLeadersReport(const storage::TBBComponent& component);
};

struct tPitchingLeadersReport : reports::TReportShell {
  explicit tPitchingLeadersReport(const storage::TBBComponent& component);
};

struct tFieldingLeadersReport : reports::TReportShell {
  explicit tFieldingLeadersReport(const storage::TBBComponent& component);
};

struct tRelieversLeadersReport : reports::TReportShell {
  explicit tRelieversLeadersReport(const storage::TBBComponent& component);
};

struct tStreaksLeadersReport : reports::TReportShell {
  explicit tStreaksLeadersReport(const storage::TBBComponent& component);
};

}  // namespace stats
