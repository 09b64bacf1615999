#pragma once

#include "reports/statistics/ReportEntityStatistical.h"

namespace statistics {

// Most pitching statistics have twins that count only starts or only relief. A twin's number is higher by this offset.
constexpr int AsStarter = ToInt(TStatId::aidspW) - ToInt(TStatId::aidpW);
constexpr int InRelief = ToInt(TStatId::aidrpW) - ToInt(TStatId::aidpW);

constexpr int GetPitchingFamily(TStatId id) {
  if (id >= TStatId::aidspW && id <= TStatId::aidspPCT) return AsStarter;
  return id >= TStatId::aidrpW && id <= TStatId::aidrpPCT ? InRelief : 0;
}

// Works out one derived statistic. It asks the row for its inputs, and their statuses decide that of the result.
class TFormula {
public:
  // With a family, pitching statistics stand for their twins in it.
  TFormula(const TReportEntityStatistical& row, const TStatDef& def, int family = 0)
      : FRow(row), FDef(def), FFamily(family) {}

  double operator[](TStatId input);

  enum class TSign { NotNegative, Any };
  RNumber DataValueSetCheckedInteger(double value, TSign sign = TSign::NotNegative) const;
  RNumber DataValueSetCheckedReal(int decimals, double value, TSign sign = TSign::NotNegative) const;
  RNumber DataValueSetCheckedRatio(int decimals, double numerator, double denominator,
                                   TSign sign = TSign::NotNegative) const;

private:
  bool Has(TValueStatus status) const { return (FStatuses >> static_cast<int>(status) & 1) != 0; }
  RNumber Check(RNumber result, TSign sign) const;

  const TReportEntityStatistical& FRow;
  TStatDef FDef;
  int FFamily;
  unsigned FStatuses = 0;
  bool FIsWhole = true;  // averages of counts aren't
};

// A rate is worked out from sums, also when a totals row is asked for averages per player.
constexpr TStatDef AskForSums(TStatDef def) {
  if (def.Param == PerPlayer) def.Param = 0;
  return def;
}

constexpr int OutsPerGame = 27;  // a rate "per nine innings" is one per so many outs

// As innings are written: 20 outs are 6.2.
constexpr double GetInnings(int outs) {
  return outs / 3 + (outs % 3) / 10.0;
}

}  // namespace statistics
