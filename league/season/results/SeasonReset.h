#pragma once

namespace storage {
class TOrganization;
class TSchedule;
}  // namespace storage

namespace season {

// Sets every team to no wins and no losses.
void ResetTeamRecords(storage::TOrganization& organization);

// Goes back to the season's first day, with the games as they were scheduled. Rules, managers, lineups and settings
// stay. The next save deletes boxscores and injuries.
void ResetSeason(storage::TSchedule& schedule);

// Both delete standings and statistics, and save the data disk. If they throw, the season is as before, in memory too.
void ResetStatistics(storage::TOrganization& organization);  // with ResetSeason
void DeleteSchedule(storage::TOrganization& organization);   // games, settings, managers and lineups go, too

}  // namespace season
