#pragma once

namespace storage {
class TSchedule;
}  // namespace storage

namespace season {

// The boxscores of the schedule's games go with the next save, except those that the statistics still wait for.
void DeleteBoxscoreFiles(storage::TSchedule& schedule);

}  // namespace season
