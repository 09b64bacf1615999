#pragma once

#include <vector>

#include "storage/season/Schedule.h"
#include "tools/league/Club.h"

namespace starter {

// Plays all games of a schedule, for everybody's statistics. The clubs are those of the organization's teams, in order.
void PlaySeason(const storage::TSchedule& schedule, std::vector<RClub>& clubs, TChance& chance);

}  // namespace starter
