#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "storage/season/Schedule.h"

// What happens to an organization's boxscores when a backup or a commissioner file brings another schedule.
namespace season {

// A game that was played has the same result in both, down to the time at which it began.
bool AreOfSameSeason(const storage::TSchedule& a, const storage::TSchedule& b);

// The standard boxscores of the folder that don't belong to the restored schedule. A played game keeps a boxscore only
// when it is its own: in another year the same game ended differently. Those of open games go, too, unless they are
// kept for a later file, which has these games but may not bring their boxscores again.
std::vector<std::string> FindStaleBoxscores(const std::filesystem::path& folder, const storage::TSchedule& restored,
                                            bool keepsOpenGames);

}  // namespace season
