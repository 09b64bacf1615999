#pragma once

#include <span>
#include <vector>

#include "league/season/results/GameResults.h"
#include "storage/season/BoxscoreFiles.h"

// Unscheduled games become games of the schedule. Nothing is saved here. A game that can't be placed throws and stays
// unscheduled, like those behind it; those before it are placed.
namespace league {

using TGamesToPlace = std::span<const storage::TUnscheduledGameListElement>;

// Adds each as a new game, one a day from the first day on.
void AddUnscheduledGames(storage::TSchedule& schedule, season::TGameResults& results, TGamesToPlace games,
                         int firstDay);

struct ROpenGame {
  int Day = 0, GameOfDay = 1;
  bool operator==(const ROpenGame&) const = default;
};

// The games that the same teams have still to play in a row, from this day on.
std::vector<ROpenGame> FindOpenGames(const storage::TSchedule& schedule, const storage::RGameReport& teams,
                                     int firstDay);

// Makes each the result of the next of those open games.
void AssignUnscheduledGames(storage::TSchedule& schedule, season::TGameResults& results, TGamesToPlace games,
                            int firstDay);

}  // namespace league
