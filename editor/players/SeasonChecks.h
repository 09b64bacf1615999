#pragma once

#include <string>

#include "storage/teams/Player.h"

namespace editor {

// How the figures of a season that the user has typed must fit together. Each gives the first thing that is wrong, and
// nothing when all is well.
std::string CheckBatting(const storage::TSeasonStats& season);
std::string CheckPitching(const storage::TSeasonStats& season);
std::string CheckFielding(const storage::TSeasonStats& season);

// What follows from them while he types.
std::string GetBattingAverageLine(const storage::RBattingRecord& batting);
std::string GetEarnedRunAverageLine(const storage::TSeasonStats& season);
std::string GetFieldingPercentage(const storage::RExtraRecord::RFielding& fielding);

constexpr std::size_t EditedPositions = 7;  // pitcher to outfield
storage::RExtraRecord::RFielding SumPositions(const storage::RExtraRecord& extra);
int ProposeFieldingGames(const storage::TSeasonStats& season, bool isPitcher);  // the total of all positions

}  // namespace editor
