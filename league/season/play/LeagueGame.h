#pragma once

#include <optional>
#include <vector>

#include "storage/season/BoxscoreFiles.h"
#include "storage/season/Schedule.h"

// In a league of several people each owner plays his home games himself, a series at a time, and sends the boxscores.
namespace season {

bool IsAnyGameIncomplete(const storage::TSchedule& schedule, storage::TComponentId team, int day);
bool HasEarlierGame(const storage::TSchedule& schedule, storage::TComponentId team, int day);  // that is still open

// Whether a game of the schedule ended with this very result. Null: there is no such game.
bool HasThisResult(const storage::TGameHistory* game, storage::RGameResult result);

// Whether the team's home game of that day may be played now.
bool LeagueGameValid(const storage::TSchedule& schedule, storage::TComponentId team, int day);

// The series from this day on in which the team is at home.
struct RLeagueSeries {
  storage::TComponentId Home = storage::TComponentId::None, Visitors = storage::TComponentId::None;
  int FirstDay = 0;
  std::optional<int> EndDay;  // from here on its owner has already played it
};

// The list that a game program gets for a series: only its next game. None if the series is over, or while one of its
// games is being played.
std::optional<std::vector<storage::TGameListElement>> BuildLeagueGameList(const storage::TSchedule& schedule,
                                                                          const RLeagueSeries& series);

storage::RLeagueBoxscoreHeader MakeLeagueHeader(const storage::TSchedule& schedule,
                                                const storage::TGameListElement& game,
                                                const storage::RGameResult& result);

}  // namespace season
