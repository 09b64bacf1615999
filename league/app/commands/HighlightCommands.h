#pragma once

namespace league {

struct TCommandContext;

void ScheduleHighlightsOptionsClick(TCommandContext& context);
void ScheduleHighlightsSearchClick(TCommandContext& context);

}  // namespace league
