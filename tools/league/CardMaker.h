#pragma once

#include "tools/league/Person.h"

namespace starter {

// The league that a season was played in. Cards compare a player with its averages.
struct RLeagueLevel {
  double Hits = 0;            // for each batter who was out or had a hit
  double CaughtStealing = 0;  // of those who tried

  // What a batter's events here are worth in the first league. A pitcher allows that many more there.
  TChances Worth = {1, 1, 1, 1, 1, 1, 1};
};

// Makes the card that repeats his season.
storage::RPlayerRecord MakeCard(const RPerson& person, const RLeagueLevel& league, TChance& chance);

}  // namespace starter
