#pragma once

#include <string>
#include <vector>

#include "engine/plays/Tables.h"

namespace compiler {

// What is known of a message without a game.
struct RMessageFacts {
  std::string Error;   // why it can't be said; empty: it can
  int Width = 0;       // in characters, with names and numbers of the usual length
  unsigned Bases = 0;  // bit 0 the batter, 1 to 3 the runners whom it names
};

constexpr int MaxLineWidth = 60;  // what fits a line of the play-by-play

std::vector<RMessageFacts> CheckMessages(const engine::TTables& tables);  // by number

}  // namespace compiler
