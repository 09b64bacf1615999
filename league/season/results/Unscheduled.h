#pragma once

#include "league/season/results/GameResults.h"
#include "storage/season/BoxscoreFiles.h"

namespace season {

// An unscheduled game becomes its home team's game on that day, and its own file is deleted. On the current day it is
// applied at once, otherwise when that day comes. All changes are only marked. Throws if the schedule has no open game
// of these teams there, or the file can't be read; then nothing has changed.
void AssignGame(storage::TSchedule& schedule, TGameResults& results, const storage::TUnscheduledGameListElement& game,
                int day, int gameOfDay);

}  // namespace season
