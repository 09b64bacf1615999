#include "league/season/schedules/RoundRobin.h"

#include <algorithm>

namespace season {

TRoundRobin::TRoundRobin(int teams) : FHasTwoGroups(false) {
  const int pairs = (teams + 1) / 2;
  for (int first = 0; first < pairs; ++first) {
    FPairs.emplace_back(first, first + pairs < teams ? first + pairs : Nobody);
  }
}

TRoundRobin::TRoundRobin(int firstGroup, int secondGroup) : FHasTwoGroups(true) {
  for (int place = 0; place < std::max(firstGroup, secondGroup); ++place) {
    FPairs.emplace_back(place < firstGroup ? place : Nobody, place < secondGroup ? firstGroup + place : Nobody);
  }
}

// In one group the first team stays where it is and all others move on in a circle; of two groups the second moves past
// the first.
void TRoundRobin::RotateRoundRobin() {
  if (FPairs.size() < 2) return;
  const int opponent = FPairs.front().second;
  for (std::size_t i = 1; i < FPairs.size(); ++i) FPairs[i - 1].second = FPairs[i].second;
  if (FHasTwoGroups) {
    FPairs.back().second = opponent;
    return;
  }
  FPairs.back().second = FPairs.back().first;
  for (std::size_t i = FPairs.size() - 1; i > 1; --i) FPairs[i].first = FPairs[i - 1].first;
  FPairs[1].first = opponent;
}

}  // namespace season
