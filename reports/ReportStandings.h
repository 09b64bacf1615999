#pragma once

#include <optional>

#include "reports/ReportShell.h"

namespace storage {
class TBBComponent;
}  // namespace storage

namespace reports {

// The standings of the organization, or of the part of it that is asked for: as of a day of the season, or as they are
// now.
class TReportStandings final : public TReportShell {
public:
  explicit TReportStandings(const storage::TBBComponent& component, std::optional<int> day = std::nullopt);
};

}  // namespace reports
