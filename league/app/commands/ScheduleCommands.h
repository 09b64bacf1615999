#pragma once

// The commands of the menu "Schedule" that make, change and throw away a season.
namespace league {

struct TCommandContext;

void ScheduleSchedandAIMRulesClick(TCommandContext& context);
void ScheduleAddGamesClick(TCommandContext& context);
void ScheduleDeleteGameClick(TCommandContext& context);
void ScheduleDeleteBoxscoresClick(TCommandContext& context);
void ScheduleRescheduleRainoutsClick(TCommandContext& context);
void RescheduleFocusGame(TCommandContext& context);

void ScheduleInitializeScheduleClick(TCommandContext& context);
void ScheduleResetStatisticsClick(TCommandContext& context);
void ScheduleDeleteUnplayedGamesClick(TCommandContext& context);
void ScheduleGenerateNewScheduleClick(TCommandContext& context);
void ScheduleImportCSVScheduleClick(TCommandContext& context);
void ScheduleExportCSVScheduleClick(TCommandContext& context);

}  // namespace league
