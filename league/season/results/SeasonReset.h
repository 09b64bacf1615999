#pragma once

namespace storage {
class TOrganization;
class TSchedule;
}  // namespace storage

namespace season {

// Every team stands at no wins and no losses.
void ResetTeamRecords(storage::TOrganization& organization);

// The season is at its first day again, and its games are those that were scheduled. Rules, managers, lineups and
// settings stay. Boxscores and injuries go with the next save.
void ResetSeason(storage::TSchedule& schedule);

// Both drop standings and statistics, and save the data disk. When they throw, the season is as before, in memory too.
void ResetStatistics(storage::TOrganization& organization);  // with ResetSeason
void DeleteSchedule(storage::TOrganization& organization);   // games, settings, managers and lineups go, too

}  // namespace season
