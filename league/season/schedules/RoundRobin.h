#pragma once

#include <utility>
#include <vector>

namespace season {

// Who meets whom, round by round, until everybody has met everybody once. Teams are numbers from 0; Nobody means that a
// team has no opponent.
class TRoundRobin {
public:
  static constexpr int Nobody = -1;
  using TPair = std::pair<int, int>;

  explicit TRoundRobin(int teams);               // all meet all
  TRoundRobin(int firstGroup, int secondGroup);  // each team of the first group, numbered first, meets the second

  const std::vector<TPair>& GetPairs() const { return FPairs; }
  int GetRounds() const { return FHasTwoGroups ? std::ssize(FPairs) : 2 * std::ssize(FPairs) - 1; }
  void RotateRoundRobin();  // to the next round

private:
  std::vector<TPair> FPairs;
  bool FHasTwoGroups;
};

}  // namespace season
