#pragma once

#include "reports/statistics/DataValue.h"
#include "reports/statistics/StatId.h"

namespace statistics {

// A row of a report, or a column: a player, a team, a game, totals. It answers each statistic with its value.
class TReportEntity {
public:
  explicit TReportEntity(TStatSource source = TStatSource::sdsNONE) : FSource(source) {}
  virtual ~TReportEntity() = default;

  // The source of a column that names none itself.
  TStatSource GetSource() const { return FSource; }

  virtual RDataValue GetValue(const TStatDef& def) const = 0;

private:
  TStatSource FSource;
};

// The row of headings, short or long ones.
class TTitleEntity final : public TReportEntity {
public:
  explicit TTitleEntity(bool longNames) : FLongNames(longNames) {}

  RDataValue GetValue(const TStatDef& def) const override;

private:
  bool FLongNames;
};

}  // namespace statistics
