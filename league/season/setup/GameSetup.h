#pragma once

#include <optional>

#include "platform/Random.h"
#include "storage/season/Schedule.h"

// How a game of the schedule is to be played. Everything is a copy: the schedule stays as it is.
namespace season {

struct RSideSetup {
  storage::TComponentId Team = storage::TComponentId::None;
  std::optional<storage::TManager> Manager;
  storage::TLineup Lineup;                    // may be incomplete
  storage::TPlayerStatusCollection Statuses;  // by roster index; empty without injury management

  const storage::TPlayer* FindStarter(const storage::TOrganization& organization) const;  // none off the team's roster
};

struct RGameSetup {
  storage::TRules Rules;
  RSideSetup Home, Visitors;

  const RSideSetup& Of(storage::TComponentId team) const { return Visitors.Team == team ? Visitors : Home; }
};

// The component's rules or those above it, or the default ones, with the season's settings.
storage::TRules ApplySeasonRules(const storage::TSchedule& schedule, const storage::TBBComponent& component,
                                 const storage::TRules& defaults);

// The rules that the user gave this game; none when asked for the visitors. Game 2 falls back on those of game 1.
std::optional<storage::TRules> GetAssignedGameRules(const storage::TSchedule& schedule, storage::TComponentId team,
                                                    int day, int gameOfDay);

// The game's own rules, or the team's, with the season's settings.
storage::TRules GetGameRules(const storage::TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                             const storage::TRules& defaults);

// A team walks through its rotation and its lineups by the running number of its games. None for an empty place.
const storage::TLineup* GetRotationEntry(const storage::TSchedule& schedule, storage::TComponentId team, int day,
                                         int gameOfDay);
const storage::TLineup* GetDefaultLineup(const storage::TSchedule& schedule, storage::TComponentId team,
                                         bool againstLeft, int day, int gameOfDay);

// The game of either team as it is planned: no statuses, and nobody is replaced. None when there is no such game.
std::optional<RGameSetup> GetGameSetup(const storage::TSchedule& schedule, storage::TComponentId team, int day,
                                       int gameOfDay, const storage::TRules& defaults);

// The game as it takes the field: with the players' statuses, both lineups checked, and the next starters on the bench.
std::optional<RGameSetup> PrepareGame(const storage::TSchedule& schedule, storage::TComponentId team, int day,
                                      int gameOfDay, const storage::TRules& defaults, platform::TRandom& random);

// Puts the starting pitchers of the next days on the lineup's list of players who stay on the bench.
void ReserveRotationStarters(const storage::TSchedule& schedule, RSideSetup& side, int day, int gameOfDay);

}  // namespace season
