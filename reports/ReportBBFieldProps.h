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
  // Without a game: its wind is still to be drawn.
  TReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date);

private:
  TReportBBFieldProps();
  // Without a direction the factors aren't valid yet.
  void AddPark(const storage::TFieldOptions& park, const storage::RDate& date, const char* windDirection);
};

}  // namespace reports
