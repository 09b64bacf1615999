#pragma once

#include <string>
#include <vector>

#include "reports/ReportShell.h"
#include "reports/statistics/ReportAttrSort.h"

namespace stats {

// The top of a ranking. When more rows share the last value than there is room for, none of them is listed.
struct RLeaders {
  struct REntry {
    const statistics::TReportEntity* Row;
    int Rank;  // from 1; 0: it is level with the one before
  };
  std::vector<REntry> Listed;
  std::size_t Tied = 0;
  statistics::RDataValue CutOff;  // the value of those tied
};

// The first key ranks; the others order equals. Rows without a value take no part.
RLeaders FindLeaders(std::vector<const statistics::TReportEntity*> rows,
                     const std::vector<statistics::TReportAttrSort::RKey>& keys, std::size_t top);

std::string LeaderCountText(std::size_t number, bool players);  // "The 10 players with the"
std::string TieText(std::size_t number, statistics::RDataValue value, bool players);

// "highest Range Shortstop". Position 0: none.
std::string GetLeaderHeading(statistics::TStatId id, bool highest, int position);

}  // namespace stats
