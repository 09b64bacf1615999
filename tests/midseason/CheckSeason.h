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

// Reads a league in which nobody plays, and throws when its books don't balance: schedule, boxscores, standings,
// statistics and injuries have to tell the same story. Each team's games were played in their order.
RSeasonCount CheckSeason(storage::TOrganization& organization);
RSeasonCount CheckSeason(const std::filesystem::path& dataFolder);  // its first league

}  // namespace midseason
