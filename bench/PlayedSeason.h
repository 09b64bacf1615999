#pragma once

#include <filesystem>

#include "platform/Notices.h"
#include "storage/season/SeasonSettings.h"

namespace bench {

struct RSeasonPlan {
  int Games = 0;  // the schedule is made longer until it has that many
  bool Doubleheaders = false;
  storage::TInjuryRules InjuryRules = storage::TInjuryRules::None;
  storage::TPitcherDurability Durability = storage::TPitcherDurability::Late20thCentury;
  bool ReducedInjuries = false, Platoon = false, BenchRotation = false;
};

// Changes the first league of a data folder.
void PrepareSeason(const std::filesystem::path& dataFolder, const RSeasonPlan& plan);

// Plays that many games of the home's first league, as with a game program, and saves each. Prints how long that took
// and the results of the lineup check; on request also some of the lineups.
void PlaySeason(const std::filesystem::path& installation, int games, int shownLineups, std::uint32_t seed,
                platform::TNotices& notices);

}  // namespace bench
