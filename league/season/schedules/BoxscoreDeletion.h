#pragma once

namespace storage {
class TSchedule;
}  // namespace storage

namespace season {

// The boxscores of the schedule's games go at once, except those that the statistics still wait for. All other changes
// stay unsaved.
void DeleteBoxscoreFiles(storage::TSchedule& schedule);

}  // namespace season
