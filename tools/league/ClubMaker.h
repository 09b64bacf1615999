#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "tools/league/Club.h"
#include "tools/league/LeagueSource.h"

namespace starter {

// Invents the people of clubs: no two of a club share their last name, no two at all their whole one.
class TClubMaker {
public:
  TClubMaker(std::vector<ROrigin> origins, std::vector<RStar> stars, TChance& chance);

  // With a level of 0 a club of the first league. Its stars replace somebody who plays the same position.
  RClub Make(std::string_view abbreviation, double level);

  // Every star has found his club; else it throws.
  void CheckStars() const;

private:
  void Name(RPerson& person, const RClub& club);
  void GiveHands(RPerson& person);
  void PlaceStars(RClub& club, std::string_view abbreviation);

  std::vector<ROrigin> FOrigins;
  std::vector<RStar> FStars;            // without a club
  std::vector<std::string> FStarNames;  // nobody else has them
  TChance& FChance;
  std::set<std::string> FNames;
};

}  // namespace starter
