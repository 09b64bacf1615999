#pragma once

#include <filesystem>

#include "platform/Files.h"
#include "storage/settings/InstalledDisks.h"

namespace storage {

struct RLeagueConversion {
  std::filesystem::path Source;
  RSeasonSource Season;
  std::filesystem::path Target;  // the data disk's folder
  bool IsOfficial = false;       // its first league has the season's standings, and no other game counts in it
  std::size_t PlayerCount = 0;   // of the disk
};

// Adds an organization to the save for each league of a distributed season, with its teams, their lineups and its
// schedule. League n gets the folder of organization n. Damage throws an EFileError.
void ConvertDosLeagues(platform::TSave& save, const RLeagueConversion& conversion);

}  // namespace storage
