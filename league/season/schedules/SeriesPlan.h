#pragma once

#include "league/season/schedules/ScheduleGenerator.h"

namespace season {

// How long the series of a round are, and whether there may be days off between the rounds.
enum class TSeries {
  Professional,  // three or four games
  Three,
  Four,
  Five,
  Two,
  OnlyThree,  // without days off within the round
  OnlyFour,
  OnlyFive,
  Single
};

// The games to be placed in one phase, in which the same teams meet each other again and again.
struct RPhaseGames {
  int EachPair = 0;
  int MostExtra = 0;       // some pairs have up to so many games more, for which the phase must leave room
  bool IsOpening = false;  // the season begins with it
  bool HasTwoGroups = false;
};

// In a cycle everybody meets everybody once. The last two cycles play the series that are left then.
struct RSeriesPlan {
  int Cycles = 2;
  TSeries Series = TSeries::Professional;
  TSeries LastSeries = TSeries::Professional;
  bool NoOffDays = false;
};

RSeriesPlan PlanSeries(TScheduleType type, const RPhaseGames& games);

}  // namespace season
