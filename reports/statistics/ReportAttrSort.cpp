#include "reports/statistics/ReportAttrSort.h"

#include <algorithm>
#include <numeric>

#include "reports/statistics/Catalogue.h"

namespace statistics {

// A row may have to work hard for a value: each is asked once for each key.
std::vector<std::size_t> TReportAttrSort::GetOrder(const std::vector<const TReportEntity*>& rows) const {
  std::vector<std::vector<RDataValue>> values(rows.size());
  for (std::size_t row = 0; row < rows.size(); ++row) {
    for (const RKey& key : FKeys) {
      RDataValue& value = values[row].emplace_back(rows[row]->GetValue(key.Def));
      // A pitcher who has retired nobody has no earned run average, so he doesn't lead by it.
      if (value.Status == TValueStatus::Undefined && GetStatistic(key.Def.Id).Leader == TLeadingEnd::Lowest) value = {};
    }
  }
  const auto isBefore = [&](std::size_t a, std::size_t b) {
    for (std::size_t key = 0; key < FKeys.size(); ++key) {
      const int order = DataValueCompare(values[a][key], values[b][key], FKeys[key].Descending);
      if (order != 0) return order < 0;
    }
    return false;
  };
  std::vector<std::size_t> order(rows.size());
  std::iota(order.begin(), order.end(), std::size_t{0});
  std::stable_sort(order.begin(), order.end(), isBefore);
  return order;
}

}  // namespace statistics
