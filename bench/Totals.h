#pragma once

#include "engine/game/Engine.h"

namespace bench {

// What teams do in their games, on average.
class TTotals {
public:
  void Add(const engine::TBaseballEngine& game);
  void Print() const;

private:
  int FTeamGames = 0;
  int FRuns = 0, FHits = 0, FDoubles = 0, FTriples = 0, FHomers = 0, FWalks = 0, FStrikeouts = 0, FErrors = 0;
  int FDoublePlays = 0, FTriplePlays = 0, FSteals = 0, FCaught = 0, FLeftOnBase = 0, FPitchers = 0, FAtBats = 0;
  int FIntentionalWalks = 0, FHomeWins = 0, FStrangers = 0;
};

}  // namespace bench
