#pragma once

#include <filesystem>

namespace storage {
class TOrganization;
}

namespace midseason {

struct RSeasonCount {
  int CurrentDay = 0, Days = 0;
  int Games = 0, OpenGames = 0;  // decided, and still to be played
  int Runs = 0, Injuries = 0;
};

// Reads a league while nobody plays, and throws if its schedule, boxscores, standings, statistics and injuries don't
// agree. Each team's games must have been played in order.
RSeasonCount CheckSeason(storage::TOrganization& organization);
RSeasonCount CheckSeason(const std::filesystem::path& dataFolder);  // its first league

}  // namespace midseason
