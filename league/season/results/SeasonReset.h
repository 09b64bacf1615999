#pragma once

namespace storage {
class TOrganization;
class TSchedule;
}  // namespace storage

namespace season {

// Everybody is at no wins and no losses.
void ResetTeamRecords(storage::TOrganization& organization);

// The season is at its first day again, and its games are those that were scheduled. Rules, managers, lineups and
// settings stay. Boxscores and injuries go with the next save.
void ResetSeason(storage::TSchedule& schedule);

// The same with the statistics, and without the schedule, its settings and all management. Both save the data disk.
// When one of the three throws, the season is as before, in memory too.
void ResetStatistics(storage::TOrganization& organization);
void DeleteSchedule(storage::TOrganization& organization);

}  // namespace season
