#pragma once

#include <array>
#include <string>
#include <vector>

#include "storage/teams/Player.h"
#include "tools/league/Chance.h"

namespace starter {

using storage::TPosition;

// What can happen in a time at bat, in the order in which it is decided. The rest are outs in play.
enum class TEvent { HitByPitch, Walk, Strikeout, HomeRun, Triple, Double, Single };
using TChances = std::array<double, 7>;
constexpr std::size_t Index(TEvent event) {
  return static_cast<std::size_t>(event);
}

// How good somebody is at something. 0 is a usual regular, 1 clearly better, 2 a star at it.
struct RSkills {
  double Contact = 0, Power = 0, Eye = 0, Speed = 0, Glove = 0, Arm = 0;
  double Stuff = 0, Control = 0, Stamina = 0;  // a pitcher's
};

// Somebody who plays baseball, as his manager knows him, and what he did last season.
struct RPerson {
  RPerson();

  std::string FirstName, LastName;
  int Age = 0;
  storage::THand Bats = storage::THand::Right, Throws = storage::THand::Right;
  std::vector<TPosition> Positions;  // the first is his own
  bool Starts = false;               // a pitcher's games
  double Split = 1;                  // how much more he hits against pitchers of the other hand; usually 1
  RSkills Skills;
  TChances Chances{};  // a batter's, against the average pitcher
  TChances Effect{};   // a pitcher's: what he makes of them

  // The last season's statistics: nothing is unknown of it.
  storage::TSeasonStats Season;
  int DaysHurt = 0;

  // Days of the season.
  static constexpr int Never = 1000;
  int Arrives = 0, Leaves = Never;  // with his club between these
  int HurtUntil = 0, LastPitched = -10, PitchedInARow = 0;
  double Form = 0;  // today, in runs that he is worth

  bool IsPitcher() const { return Positions.front() == TPosition::Pitcher; }
  bool HasLeft() const { return Leaves < Never; }
  bool Plays(TPosition position) const;
  double GetEdge(storage::THand pitcher) const;  // how much better he is against this hand; below 0: worse

  // Runs that his bat is worth in 600 times at bat against pitchers of one hand.
  double GetValue(storage::THand pitcher) const;
};

// What a team expects of somebody: a regular of 0, a bench player less.
void GiveSkills(RPerson& person, double level, TChance& chance);
void SetChances(RPerson& person);  // from his skills

}  // namespace starter
