#pragma once

#include <functional>
#include <string_view>

namespace bench {

// Runs numbered trials in a copy of this process, and goes on in a new one behind each that has ended it. A trial tells
// whether its file went through. Throws when one has crashed, or has taken 8 s or 256 MB.
void RunTrials(std::string_view name, int first, int count, const std::function<bool(int)>& trial);

}  // namespace bench
