#pragma once

#include <cmath>
#include <cstddef>
#include <utility>
#include <vector>

#include "platform/Random.h"

namespace starter {

// Random draws other than whole numbers.
class TChance : public platform::TRandom {
public:
  using TRandom::TRandom;

  // From 0 to below 1.
  double DrawPart() {
    constexpr int steps = 1 << 30;
    return static_cast<double>(Draw(steps)) / steps;
  }
  bool Happens(double probability) { return DrawPart() < probability; }

  // Around a mean, and never further away than three times the usual distance.
  double DrawAround(double mean, double spread) {
    const double sum = DrawPart() + DrawPart() + DrawPart();  // its own spread is a half
    return mean + spread * 2 * (sum - 1.5);
  }

  // The whole number below or above, so that the average is the value.
  int Round(double value) {
    const double whole = std::floor(value);
    return static_cast<int>(whole) + Happens(value - whole);
  }

  template <class T>
  const T& Pick(const std::vector<T>& values) {
    return values.at(static_cast<std::size_t>(Draw(static_cast<int>(values.size()))));
  }
  template <class TRange>
  void Shuffle(TRange& values) {
    for (std::size_t i = values.size(); i > 1; --i) {
      std::swap(values[i - 1], values[static_cast<std::size_t>(Draw(static_cast<int>(i)))]);
    }
  }
};

}  // namespace starter
