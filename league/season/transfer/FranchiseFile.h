#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "league/season/play/LeagueState.h"
#include "league/season/transfer/TransferSettings.h"

// What an owner sends the commissioner: the league boxscores of his home games, and his teams' rosters, lineups and
// rotations.
namespace season {

struct RFranchiseFileMade {
  std::filesystem::path File;
  bool IsEmpty = false;
  std::vector<std::string> Errors;  // of league boxscores that can't be read, and stay
};

// Saves the organization and writes the file that the settings name. Its league boxscores leave the folder only when
// the file is on the disk.
RFranchiseFileMade CreateFranchiseFile(storage::TOrganization& organization, const RTeamTransBuffer& settings);

// Brings its files and settings into the current organization and its farm in one save, and reads these anew. Its games
// then wait in the commissioner's box. A file that is refused, or a save that fails, throws and changes nothing.
void LoadFranchiseFile(TLeagueState& state, const std::filesystem::path& file);

}  // namespace season
