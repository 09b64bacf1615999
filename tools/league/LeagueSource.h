#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace starter {

// What people chose for the league. All texts are Windows-1252, as the data disk stores them.
struct RNamed {
  std::string Name, Abbreviation;
};
struct RTeamSource : RNamed {
  std::string City, Ballpark;
};
struct RDivisionSource : RNamed {
  std::vector<RTeamSource> Teams;
};
struct RConferenceSource : RNamed {
  std::vector<RDivisionSource> Divisions;
};
struct RLeagueSource : RNamed {
  std::vector<RConferenceSource> Conferences;
};

// The names that go together, and how many of a hundred players have such ones.
struct ROrigin {
  int Share = 0;
  std::vector<std::string> FirstNames, LastNames;
};

RLeagueSource LoadLeague(const std::filesystem::path& file);
std::vector<ROrigin> LoadNames(const std::filesystem::path& file);

}  // namespace starter
