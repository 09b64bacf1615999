#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "league/season/play/LeagueState.h"
#include "league/season/transfer/TransferSettings.h"
#include "league/season/transfer/TrialDisk.h"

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

// A franchise file for the loaded organization. Its rosters may be older than a trade.
struct RFranchiseFile {
  struct RPlayer {
    storage::TPlayerId Player;
    storage::TTeam* Team;  // of the trial disk
    std::string Text;      // his name, and the team for which he plays here or is to play (UTF-8)
  };

  std::filesystem::path File;
  tCompressedFile Container;
  std::unique_ptr<TTrialDisk> Trial;
  std::vector<storage::TTeamSchedule> Schedules;
  std::vector<std::pair<storage::TComponentId, std::uint32_t>> Marks;  // of the teams as they were sent
  std::vector<RPlayer> Traded;   // the owner still has them, but they play for a team that isn't his, and stay there
  std::vector<RPlayer> Missing;  // no team in the file has them: he released them, or they came to him by a trade since
  std::vector<RPlayer> Free;     // no team here has them: he acquired them, or they were released here since
};

// What the commissioner knows about the players on whom the rosters differ.
struct RRosterAnswers {
  bool KeepsMissing = false, AcquiresFree = true;
};

// Throws unless it is sound and for this organization.
RFranchiseFile ReadFranchiseFile(const storage::TOrganization& organization, const std::filesystem::path& file);

// Brings its files and settings into the current organization and its farm in one save, and reads them again. Its games
// then wait in the commissioner's box. A save that fails throws and changes nothing.
void LoadFranchiseFile(TLeagueState& state, RFranchiseFile file, const RRosterAnswers& answers);

}  // namespace season
