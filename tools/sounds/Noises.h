#pragma once

#include <map>
#include <string>

#include "tools/sounds/Crowd.h"

namespace soundmaker {

TSignal MakeBat();  // at its level, and short: the announcer waits for its end

// The effects that aren't music, by the names of their files; at any level, and without the ballpark's echo.
std::map<std::string, TSignal> MakeNoises(TCrowd& crowd);

}  // namespace soundmaker
