#pragma once

#include <string>

namespace platform {

// The number, with blanks before it up to the width.
std::string IntToStrWidth(int value, int width = 1);

// The same for a number with decimals. Halves are rounded away from 0, as in published averages. If there are no blanks
// before a 0 in front of the point, it becomes one: " .313".
std::string FloatToStrWidth(double value, int width, int decimals);

std::string GetOrdinal(int number);  // 1st, 12th, 23rd

}  // namespace platform
