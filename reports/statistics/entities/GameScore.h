#pragma once

namespace statistics {

struct RStartersLine {
  int Outs = 0, Strikeouts = 0, Walks = 0, Hits = 0, Runs = 0, EarnedRuns = 0;
};

// How well a starting pitcher did, around 50.
constexpr int GetGameScore(const RStartersLine& line) {
  const int innings = line.Outs / 3;
  return 50 + line.Outs + (innings > 4 ? 2 * (innings - 4) : 0) + line.Strikeouts - line.Walks -
         2 * (line.Hits + line.Runs + line.EarnedRuns);
}

}  // namespace statistics
