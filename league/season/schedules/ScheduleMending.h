#pragma once

#include <vector>

#include "league/season/schedules/ScheduleDraft.h"
#include "league/season/schedules/ScheduleGenerator.h"

// The generator's last steps, which correct what its rounds have left wrong. A draft that is right stays as it is.
namespace season {

struct RMeetings {
  storage::TComponentId First, Second;
  int Games;
};

// Gives each pair exactly its games, and not all of them in one park. Missing games become second games where that is
// allowed; otherwise they are played when both teams have finished the others.
void SettleMeetings(TScheduleDraft& draft, const std::vector<RMeetings>& wanted, int firstDay,
                    const RGenerateOptions& options, platform::TRandom& random);

// Keeps these days free: teams that play then get the rest of their season moved back, and so do those they still meet.
void KeepDaysFree(TScheduleDraft& draft, int firstDay, int days);

}  // namespace season
