#pragma once

#include <optional>

#include "reports/ReportShell.h"
#include "storage/settings/FieldOptions.h"

namespace reports {

// The ballpark and what it does to the ball. Winds and ratings are those of the date's year; the day's wind is known
// once the game has begun.
class TReportBBFieldProps final : public TReportShell {
public:
  TReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date,
                      std::optional<storage::TWindDirection> wind);
};

}  // namespace reports
