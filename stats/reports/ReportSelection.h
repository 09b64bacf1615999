#pragma once

#include <vector>

#include "stats/reports/ReportCatalogue.h"

namespace stats {

enum class TSelectionGroup { Summary, Club, Leaders, Player, FieldingAt };

// A check box of the report selection.
struct RSelectionBox {
  TSelectionGroup Group;
  const char* Caption;
  TReportKind Kind;
  int SubReport = 1;
  bool IsEnabled = true;
};

// In the order in which their reports come. A team's batting and fielding reports are whole: they have one box each.
std::vector<RSelectionBox> GetSelectionBoxes(bool teamMode);

}  // namespace stats
