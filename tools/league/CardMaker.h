#pragma once

#include "tools/league/Person.h"

namespace starter {

// What the season's league did on average: who is better than that gets a better card.
struct RLeagueAverages {
  double BattingAverage = 0;  // of hitters against all pitchers
  double CaughtStealing = 0;  // of those who tried
};

// Makes the card that repeats his season.
storage::RPlayerRecord MakeCard(const RPerson& person, const RLeagueAverages& league, TChance& chance);

}  // namespace starter
