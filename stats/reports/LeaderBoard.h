#pragma once

#include <vector>

#include "reports/statistics/leaders/SortChoices.h"

namespace stats {

enum class TBoardCategory { Batting, Baserunning, Pitching, StartingPitching, ReliefPitching, Fielding, Team };

// A leader board as the user defines it.
struct RLeaderBoard {
  bool Teams = false;
  bool Highest = true;
  TBoardCategory Category = TBoardCategory::Batting;
  int Position = 1;  // of a fielding board: 1 to 9, or statistics::Outfield
  statistics::TStatId Statistic = statistics::TStatId::aidbAB;
  int Top = 30;

  bool operator==(const RLeaderBoard&) const = default;
};

// The statistics that a board of this type, category and position can rank, in alphabetical order.
std::vector<statistics::RStatChoice> GetBoardChoices(const RLeaderBoard& board);

}  // namespace stats
