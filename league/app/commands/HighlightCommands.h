#pragma once

// The two highlight commands of the menu "Schedule".
namespace league {

struct TCommandContext;

void ScheduleHighlightsOptionsClick(TCommandContext& context);
void ScheduleHighlightsSearchClick(TCommandContext& context);

}  // namespace league
