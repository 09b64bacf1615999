#pragma once

namespace storage {
class TOrganization;
class TSchedule;
}  // namespace storage

namespace season {

// Sets every team to no wins and no losses.
void ResetTeamRecords(storage::TOrganization& organization);

// Notes of a shared league's commissioner, in section LEAGUE of League.ini. They are the ids of seasons: the last one
// of which the owners have had results (0: none; -1: it isn't known), and one that was reset since his last file,
// unless a backup or an owner's game has brought it back.
inline constexpr char KnownSeasonKey[] = "KnownSeason", ResetSeasonKey[] = "ResetSeason";

// Goes back to the season's first day, with the games as they were scheduled. Rules, managers, lineups and settings
// stay. The next save deletes boxscores and injuries.
void ResetSeason(storage::TSchedule& schedule);

// Both delete standings and statistics, and save the data disk. If they throw, the season is as before, in memory too.
void ResetStatistics(storage::TOrganization& organization);  // with ResetSeason
void DeleteSchedule(storage::TOrganization& organization);   // games, settings, managers and lineups go, too

}  // namespace season
