#pragma once

#include <string>
#include <vector>

#include "league/season/play/LeaguePlay.h"

// What stands above the calendar.
namespace league {

std::string GetHeaderText(const season::TLeagueState& state);

// The status box; without lines there is none.
std::vector<std::string> GetStatusLines(const season::TLeaguePlay& play, int unscheduledGames);

// A sentence that tells the user which command comes next. It is shown where there is no status box. In a league of
// several people he needs a franchise to play.
std::string GetAdvice(const season::TLeaguePlay& play, bool hasFranchise = false);

}  // namespace league
