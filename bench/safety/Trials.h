#pragma once

#include <functional>
#include <string_view>

namespace bench {

// Runs numbered trials in a copy of this process, and goes on in a new one behind each that has ended it.
// A trial tells whether it went through. One that crashes, hangs or takes too much memory is a fault, and that throws.
void RunTrials(std::string_view name, int first, int count, const std::function<bool(int)>& trial);

}  // namespace bench
