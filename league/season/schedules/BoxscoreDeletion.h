#pragma once

namespace storage {
class TSchedule;
}  // namespace storage

namespace season {

// Deletes the boxscores of the schedule's games at once, except those that the statistics still need. All other changes
// stay unsaved.
void DeleteBoxscoreFiles(storage::TSchedule& schedule);

}  // namespace season
