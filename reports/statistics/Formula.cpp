#include "reports/statistics/Formula.h"

namespace statistics {

double TFormula::operator[](TStatId input) {
  const bool hasTwins = input >= TStatId::aidpW && input <= TStatId::aidpPCT;
  FDef.Id = hasTwins ? static_cast<TStatId>(ToInt(input) + FFamily) : input;
  const RNumber number = FRow.GetNumber(FDef);
  FStatuses |= 1u << static_cast<int>(number.Status);
  FIsWhole = FIsWhole && number.IsWhole;
  return number.Value;
}

RNumber TFormula::DataValueSetCheckedInteger(double value, TSign sign) const {
  return Check({value, TValueStatus::Valid, FIsWhole, static_cast<std::uint8_t>(FIsWhole ? 0 : 1)}, sign);
}

RNumber TFormula::DataValueSetCheckedReal(int decimals, double value, TSign sign) const {
  return Check(Real(decimals, value), sign);
}

RNumber TFormula::DataValueSetCheckedRatio(int decimals, double numerator, double denominator, TSign sign) const {
  if (denominator == 0) return Check(Real(decimals, 0, TValueStatus::Undefined), sign);
  return Check(Real(decimals, numerator / denominator), sign);
}

RNumber TFormula::Check(RNumber result, TSign sign) const {
  using enum TValueStatus;
  if (Has(Undefined)) {
    result.Status = Undefined;
  } else if (Has(None)) {
    result.Status = None;
  } else if (Has(NotAvailable) || Has(Heading)) {
    result.Status = NotAvailable;
  } else if (result.Status == Valid) {
    if (Has(Partial)) result.Status = Partial;
    if (sign == TSign::NotNegative && result.Value < 0) result.Status = NotAvailable;
    return result;
  }
  result.Value = 0;
  return result;
}

}  // namespace statistics
