#pragma once

#include <vector>

#include "storage/season/Boxscore.h"

namespace season {

// What the players of a side have done in the organization's season so far, for the boxscore to show.
std::vector<storage::tPlayerStatsToDate> GetStatisticsToDate(const storage::TTeamBoxscore& team,
                                                             const storage::TOrganization& organization);

}  // namespace season
