#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "tools/league/Club.h"
#include "tools/league/LeagueSource.h"

namespace starter {

// Invents the people of clubs: no two of an organization share their last name, no two at all their whole one.
class TClubMaker {
public:
  TClubMaker(std::vector<ROrigin> origins, std::vector<RStar> stars, TChance& chance);

  void BeginOrganization() { FLastNames.clear(); }

  // With a level of 0 a club of the first league. Its stars replace somebody who plays the same position.
  RClub Make(std::string_view abbreviation, double level, double usualAge);

  // Throws if a star has found no club.
  void CheckStars() const;

private:
  void Name(RPerson& person);
  void GiveHands(RPerson& person);
  void PlaceStars(RClub& club, std::string_view abbreviation);

  std::vector<ROrigin> FOrigins;
  std::vector<RStar> FStars;            // without a club
  std::vector<std::string> FStarNames;  // nobody else has them
  TChance& FChance;
  TChance FNamesChance{1};  // their own, so that names stay when skills or seasons change
  std::set<std::string> FNames, FLastNames;
};

}  // namespace starter
