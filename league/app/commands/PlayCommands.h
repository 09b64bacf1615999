#pragma once

// Games are started and stopped, and the season goes on to another day.
namespace league {

struct TCommandContext;

void SelectPlayAutoBackClick(TCommandContext& context);
void SelectPlayAutoBack1DayClick(TCommandContext& context);
void SelectPlayAutoSpecClick(TCommandContext& context);
void SelectPlayManualClick(TCommandContext& context);
void LeaguePlayPlayGameClick(TCommandContext& context);

void SelectShutdownAutoGameClick(TCommandContext& context);
void SelectShutdownAutoDayClick(TCommandContext& context);
void SelectShutdownAutoDateClick(TCommandContext& context);
void SelectCancelActiveClick(TCommandContext& context);

void ScheduleNextDayClick(TCommandContext& context);
void ScheduleNextIncompleteDayClick(TCommandContext& context);

}  // namespace league
