#pragma once

#include <array>
#include <vector>

#include "engine/game/Engine.h"

namespace bench {

// Collects how many runs score from each of the 24 situations to the end of the half inning.
class TRunExpectancy final : public engine::TGameObserver {
public:
  explicit TRunExpectancy(const engine::TBaseballEngine& game) : FGame(game) {}

  void Handle(const engine::RGameEvent& event) override;
  void Print() const;
  void PrintFrequencies() const;  // which situations are more than 15 % off what real games have

private:
  struct RSituation {
    int Times = 0, Runs = 0;
  };
  struct RStart {
    int Outs, Bases, Runs;
  };

  const engine::TBaseballEngine& FGame;
  std::vector<RStart> FPlays;  // of this half inning
  std::array<std::array<RSituation, 8>, 3> FSituations{};
};

}  // namespace bench
