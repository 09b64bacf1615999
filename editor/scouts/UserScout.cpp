#include "editor/scouts/UserScout.h"

#include <algorithm>

namespace editor {

void RScoutWeights::BringIntoRange() {
  for (const RWeight& weight : ScoutWeights) {
    std::int16_t& points = this->*weight.Field;
    points = static_cast<std::int16_t>(std::clamp<int>(points, weight.Lowest, weight.Highest));
  }
}

}  // namespace editor
