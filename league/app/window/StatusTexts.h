#pragma once

#include <span>
#include <string>
#include <vector>

#include "league/season/transfer/NextStep.h"

// What stands above the calendar.
namespace league {

std::string GetHeaderText(const season::TLeagueState& state);

// The status box; without lines there is none.
std::vector<std::string> GetStatusLines(const season::TLeaguePlay& play, int unscheduledGames);

// A sentence that tells the user which command comes next. It is shown where there is no status box. In a league of
// several people it depends on the teams that are his.
std::string GetAdvice(const season::TLeaguePlay& play, std::span<const storage::TComponentId> ownTeams = {});
std::string DescribeStep(const season::RNextStep& step, const season::TLeaguePlay& play, bool hasOwnTeams);

}  // namespace league
