#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

namespace platform {

// Like a cast, for numbers from other people's files: a value that no int can hold becomes the nearest one, and NaN
// becomes 0.
inline int ClampToInt(double value) {
  using TLimits = std::numeric_limits<int>;
  return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, TLimits::min(), TLimits::max()));
}

}  // namespace platform
