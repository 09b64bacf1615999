#pragma once

#include "storage/settings/Rules.h"

namespace reports {

constexpr const char* GetWindStrengthText(storage::TWindStrength strength) {
  switch (strength) {
    case storage::TWindStrength::Average: return "AVERAGE";
    case storage::TWindStrength::AboveAverage: return "ABOVE AVERAGE";
    case storage::TWindStrength::Extreme: return "EXTREME";
    default: return "NONE";
  }
}

}  // namespace reports
