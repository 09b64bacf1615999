#pragma once

#include <functional>
#include <string_view>

namespace bench {

// Runs numbered trials in a copy of this process, and continues in a new copy after a trial that has ended it. A trial
// returns whether it went through. If it crashes, hangs or takes too much memory, this throws.
void RunTrials(std::string_view name, int first, int count, const std::function<bool(int)>& trial);

}  // namespace bench
