#pragma once

namespace storage {
class TOrganization;
class TSchedule;
}  // namespace storage

namespace season {

// Sets every team to no wins and no losses.
void ResetTeamRecords(storage::TOrganization& organization);

// Two notes of a shared league's commissioner, in section LEAGUE of League.ini. The id of the last season of which the
// owners have had results; 0: none; -1: it isn't known. And of the last one of which he has had games of theirs;
// negative: a reset has deleted them.
inline constexpr char KnownSeasonKey[] = "KnownSeason", OwnersGamesKey[] = "OwnersGames";

// Goes back to the season's first day, with the games as they were scheduled. Rules, managers, lineups and settings
// stay. The next save deletes boxscores and injuries.
void ResetSeason(storage::TSchedule& schedule);

// Both delete standings and statistics, and save the data disk. If they throw, the season is as before, in memory too.
void ResetStatistics(storage::TOrganization& organization);  // with ResetSeason
void DeleteSchedule(storage::TOrganization& organization);   // games, settings, managers and lineups go, too

}  // namespace season
