#pragma once

#include <optional>

#include "reports/ReportShell.h"
#include "storage/settings/FieldOptions.h"

namespace reports {

// The ballpark and what it does to the ball. Winds and ratings are those of the date's year; the day's wind is known
// once the game has begun.
class tReportBBFieldProps final : public TReportShell {
public:
  tReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date,
                      std::optional<storage::TWindDirection> wind);
  // Without a game: its wind is still to be drawn.
  tReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date);

private:
  tReportBBFieldProps();
  // Without a direction the factors aren't valid yet.
  void AddPark(const storage::TFieldOptions& park, const storage::RDate& date, const char* windDirection);
};

}  // namespace reports
