#pragma once

#include <string>

namespace game {

std::string GetInningText(int inning);  // 1st, 12th

// "2nd and 3rd", "Bases Loaded": by the engine's code of the occupied bases. Empty for any other number.
std::string GetBasesText(int situation);

}  // namespace game
