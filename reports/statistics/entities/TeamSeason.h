#pragma once

#include <map>

#include "storage/files/Ids.h"

namespace storage {
class TSchedule;
class TTeam;
}  // namespace storage

namespace statistics {

// Games won and lost, or played at home and away.
struct RGamePair {
  int First = 0, Second = 0;
};

using TVersusCollection = std::map<storage::TComponentId, RGamePair>;  // by the opponent or his division

struct RGameStreak {
  int Current = 0, Longest = 0;
};

// What the games of a schedule tell of a team's season. A game counts once its statistics are in the season's.
struct RTeamSeason {
  RGameStreak Wins, Losses, Errorless;
  int Shutouts = 0;

  // Won and lost.
  RGamePair LastTen, Home, Away, OneRun, ExtraInnings;
  TVersusCollection AgainstDivisions, AgainstTeams;

  // Scheduled at home and away, played or not.
  RGamePair Games;
  TVersusCollection GamesAgainstDivisions, GamesAgainstTeams;

  // The series that the day's game belongs to: without one, it is a series of one game.
  RGamePair Series;
  int SeriesGames = 1;
};

// Results count up to the given day. The series is that against the opponent on the schedule's current day.
RTeamSeason CountSeason(const storage::TSchedule& schedule, const storage::TTeam& team, int lastDay,
                        const storage::TTeam* opponent = nullptr);

// The team's record after the given day.
RGamePair CountRecord(const storage::TSchedule& schedule, storage::TComponentId team, int lastDay);

}  // namespace statistics
