#pragma once

#include <array>

// The states of an inning, and how runners get from one to the next.
namespace lineups {

// States 1 to 24 are the eight ways to occupy the bases, each with 0, 1 and 2 outs. From 25 to 28 the inning is over,
// with 0 to 3 runs scored on its last play.
constexpr int LastLiveState = 24, InningOver = 25, LastState = 28;

constexpr unsigned OnFirst = 1, OnSecond = 2, OnThird = 4, Loaded = 7;

int GetState(unsigned runners, int outs);
unsigned GetRunners(int state);  // of a live one
int GetOuts(int state);
int GetRuns(int from, int to);  // that score when a plate appearance leads from one to the other

template <class TNumber>
using TStateMatrixOf = std::array<std::array<TNumber, LastState + 1>, LastState + 1>;  // [from][to], both from 1
using TStateMatrix = TStateMatrixOf<double>;

struct RHitAdvance {
  double OneBaseOnSingle = 0;       // every runner takes just one base
  double SecondScoresOnSingle = 0;  // and the man from first stops at second
  double FirstStopsOnDouble = 0;    // at third
};
const RHitAdvance& GetHitAdvance(int state);

TStateMatrix GetRunningEvents();  // wild pitches, balks, pick-offs and the like, for each plate appearance
TStateMatrix GetFieldOuts();      // what follows from an out that is no strikeout; each row sums to 1

}  // namespace lineups
