#pragma once

#include <array>
#include <map>

#include "engine/game/Engine.h"
#include "storage/teams/Player.h"

namespace bench {

// How well players repeat the season that their cards were made from.
class TPlayerComparison {
public:
  void Add(const engine::TBaseballEngine& game);

  // Each figure's average in the seasons and in the games, and how far players are from their own (root mean square):
  // for batters in 600 times at bat, for pitchers in 27 outs. Then what is hit against pitchers of each grade.
  void Print() const;

private:
  struct RTotals {
    double Appearances = 0, Outs = 0;
    std::array<double, 9> Batting{};
    std::array<double, 5> Pitching{};
  };
  struct RLine {
    storage::RPlayerRecord Card;
    RTotals Season, Games;
  };
  static RTotals ReadSeason(const storage::TSeasonStats& season);

  std::map<storage::TPlayerId, RLine> FLines;
};

}  // namespace bench
