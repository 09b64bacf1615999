#pragma once

// What is done with the games that are selected in the panel of unscheduled games.
namespace league {

struct TCommandContext;

void OptionsShowUnscheduledGamesClick(TCommandContext& context);
void ScheduleAddUnschedGamesClick(TCommandContext& context);
void ScheduleAssignUnschedGamesClick(TCommandContext& context);
void ScheduleDeleteUnschedGamesClick(TCommandContext& context);
void ReportsUnscheduledBoxscoreClick(TCommandContext& context);

// The focus goes to that day in the row of their home team, with both teams in sight as far as they fit.
void ShowFreeDay(TCommandContext& context, int day);

}  // namespace league
