#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/managers/RuleValue.h"

namespace engine {

// Remembers what a manager's functions gave during the decisions of one moment, so that each call runs once. Only calls
// with up to two plain arguments are kept: null, a team, a player of the game or a built-in constant. The table has a
// fixed size, and a result may push out another.
class TBlockResultCollection {
public:
  TBlockResultCollection();

  const TDAT* Lookup(int block, std::span<const TDAT> arguments) const;  // null: not known
  void Store(int block, std::span<const TDAT> arguments, const TDAT& value);
  void Clear() { ++FRound; }

private:
  struct TResult {
    std::uint64_t Key = 0;
    std::uint32_t Round = 0;  // those of earlier rounds are forgotten
    TDAT Value;
  };

  std::vector<TResult> FResults;
  std::uint32_t FRound = 1;
};

}  // namespace engine
