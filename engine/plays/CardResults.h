#pragma once

namespace engine {

constexpr int Dice = 36;  // what two dice can show; a column of a card has as many cells

// The numbers in the cells of a batter's card. Their blocks are in the tables; the engine knows only these.
namespace card {

constexpr int SecondColumn = 0;  // the dice are thrown again
constexpr int HomeRun = 1;
constexpr int Triple = 2, Double3 = 3, Double4 = 4, Double5 = 5, Double6 = 6;  // each a home run with some runners on
constexpr int LongSingle = 7, SingleToLeft = 8, SingleToRight = 11;
constexpr int Strikeout = 13;
constexpr int FirstChance = 15, LastChance = 23;  // a ball to one of the nine fielders
constexpr int FirstFly = 30, LastFly = 32;
constexpr int FirstEarlyResult = 36, LastEarlyResult = 41;  // something happens before the bat meets the ball
constexpr int LastResult = 42;

// The pitcher's grade may change the results from 1 up to the first, and the second.
constexpr int LastGradedResult = 12, GradedOut = 35;

constexpr int LastRunningResult = 30;  // early results lead to these, from 1 on

}  // namespace card

}  // namespace engine
