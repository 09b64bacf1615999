#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "storage/season/Schedule.h"

// Schedules as comma-separated text in Windows-1252, a line for each game.
namespace season {

// How a file names a team.
struct RScheduleKey {
  std::string Name, League;

  std::string GetText() const { return Name + " " + League; }
  // Letter case doesn't count. Keys that end in "1" come first; the others go by their last character, then by text.
  std::strong_ordering operator<=>(const RScheduleKey& other) const;
  bool operator==(const RScheduleKey& other) const { return (*this <=> other) == 0; }
};

struct RScheduleFile {
  struct RGame {
    int Line = 0;  // from 1
    storage::RDate Date;
    int GameOfDay = 1;
    bool IsAtNight = false;
    RScheduleKey Visitors, Home;
  };

  std::vector<RGame> Games;  // at least one
  bool InterLeague = false;

  std::vector<RScheduleKey> GetKeys() const;  // each once, in their order
};

// Throws an EScheduleError that names the first bad line. Two digits mean the year that is nearest to the given one.
RScheduleFile ParseCSVSchedule(std::string_view text, int nearYear);
RScheduleFile ReadCSVSchedule(const std::filesystem::path& file, const storage::TSchedule& schedule);

std::string MakeCSVSchedule(const storage::TSchedule& schedule);
void ExportCSVSchedule(const std::filesystem::path& file, const storage::TSchedule& schedule);

using TTeamMatches = std::map<storage::TComponentId, RScheduleKey>;

// Finds the teams' keys by their names and leagues, whole names first.
TTeamMatches MatchTeams(const storage::TOrganization& organization, std::vector<RScheduleKey> keys);

// A file that begins in the current season keeps its dates, and its games on past days are ignored. Any other file is
// moved, so that it begins on day 0. Its games replace those of their teams on the same days; games of teams without a
// match are left out. Returns false if games before day 0 were, too. An EScheduleError has changed nothing.
bool ImportCSVSchedule(storage::TSchedule& schedule, const RScheduleFile& file, const TTeamMatches& matches,
                       bool useStartDate);

}  // namespace season
