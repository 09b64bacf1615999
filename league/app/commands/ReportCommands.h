#pragma once

#include "league/reports/ScheduledBoxscore.h"

// The commands of the menu "Reports".
namespace league {

struct TCommandContext;

// Opens the boxscore of the team's game, at home or away, in a new window. False: the game has none.
bool HVScheduleBoxscore(TCommandContext& context, storage::TComponentId team, int day, int gameOfDay,
                        reports::TBoxscoreStyle style);

void ReportsScheduledBoxscoreClick(TCommandContext& context);
void ReportsNewspaperStyleBoxscoreClick(TCommandContext& context);
void ReportsScheduleSummaryClick(TCommandContext& context);
void ReportsDayByDayScheduleClick(TCommandContext& context);
void ReportsTeamScheduleClick(TCommandContext& context);
void ReportsStandingsCurrentClick(TCommandContext& context);
void ReportsStandingsOnDayClick(TCommandContext& context);
void ReportsGameStartingPitchersClick(TCommandContext& context);
void ReportsDayStartingPitchersClick(TCommandContext& context);
void ReportsTeamStatusClick(TCommandContext& context);
void ReportsInjuredPlayersClick(TCommandContext& context);
void ReportsYTDInjuredPlayersClick(TCommandContext& context);

}  // namespace league
