#pragma once

#include <string>
#include <vector>

#include "editor/lineups/LineupSpots.h"

namespace lineups {

struct tRating {
  std::string Name, Value;
};

// A batting order in fourteen lines: defense, arms, hitting, platoon balance, speed.
std::vector<tRating> RateLineup(const TLineupSpots& spots);

std::string GetAverageText(double average);  // " .305"

}  // namespace lineups
