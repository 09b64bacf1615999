#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "tools/compiler/Tokens.h"
#include "tools/league/Person.h"

namespace starter {

// What people chose for the league.
struct RNamed {
  std::string Name, Abbreviation;
};
struct RTeamSource : RNamed {
  std::string City, Ballpark;
  compiler::RPlace Place;
};
struct RDivisionSource : RNamed {
  std::vector<RTeamSource> Teams;
};
struct RConferenceSource : RNamed {
  bool UsesDesignatedHitter = false;
  std::vector<RDivisionSource> Divisions;
};
struct RLeagueSource : RNamed {
  std::vector<RConferenceSource> Conferences;
};

// The names that go together, and how many of a hundred players have such names.
struct ROrigin {
  int Share = 0;
  std::vector<std::string> FirstNames, LastNames;
};

// A well-known player. He replaces somebody at his position.
struct RStar {
  std::string Team;  // its abbreviation
  TPosition Position = TPosition::None;
  bool Starts = false;
  std::string FirstName, LastName;
  int Age = 0;
  storage::THand Bats = storage::THand::Right, Throws = storage::THand::Right;
  std::vector<std::pair<double RSkills::*, double>> Skills;
};

RLeagueSource LoadLeague(const std::filesystem::path& file);
void CheckBallparks(const RLeagueSource& league, const std::filesystem::path& parks);  // the source that has them all
std::vector<ROrigin> LoadNames(const std::filesystem::path& file);
std::vector<RStar> LoadStars(const std::filesystem::path& file);

}  // namespace starter
