#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/plays/Tables.h"

namespace compiler {

struct RFinding {
  std::int32_t Instruction = -1;  // its offset among the blocks, or that of a block; -1: see the message
  int Message = -1;
  std::string What;
  std::optional<int> Situation;  // only with these runners on base
};

// What would go wrong in a game with these tables. Blocks must be whole and messages readable; then every way through
// every play is followed, in each base situation and with each number of outs: runners are where they are moved from,
// nobody runs into another, something is said, and the play settles whose turn it is.
std::vector<RFinding> CheckPlays(const engine::TTables& tables);

}  // namespace compiler
