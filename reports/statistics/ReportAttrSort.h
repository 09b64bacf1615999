#pragma once

#include <utility>
#include <vector>

#include "reports/statistics/ReportEntity.h"

namespace statistics {

// Orders the rows of a report by several statistics. Rows that are level in all of them keep their order.
class TReportAttrSort {
public:
  struct RKey {
    TStatDef Def;
    bool Descending = false;
  };

  explicit TReportAttrSort(std::vector<RKey> keys) : FKeys(std::move(keys)) {}

  // TRow points to a row, owning or not.
  template <class TRow>
  void Sort(std::vector<TRow>& rows) const {
    std::vector<const TReportEntity*> plain;
    for (const TRow& row : rows) plain.push_back(&*row);
    std::vector<TRow> sorted;
    for (const std::size_t index : GetOrder(plain)) sorted.push_back(std::move(rows[index]));
    rows = std::move(sorted);
  }

private:
  std::vector<std::size_t> GetOrder(const std::vector<const TReportEntity*>& rows) const;

  std::vector<RKey> FKeys;
};

}  // namespace statistics
