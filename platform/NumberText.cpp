#include "platform/NumberText.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace platform {

namespace {

std::string AlignRight(std::string text, int width) {
  const auto size = static_cast<std::size_t>(width);
  if (text.size() < size) text.insert(0, size - text.size(), ' ');
  return text;
}

}  // namespace

std::string IntToStrWidth(int value, int width) {
  return AlignRight(std::to_string(value), width);
}

std::string FloatToStrWidth(double value, int width, int decimals) {
  // Printing rounds halves to the even digit: round first, so that it has nothing left to decide.
  const double scale = std::pow(10.0, decimals);
  char digits[32];
  std::snprintf(digits, sizeof digits, "%.*f", decimals, std::round(value * scale) / scale + 0.0);  // no -0
  std::string text = AlignRight(digits, width);
  if (text.starts_with("0.")) text[0] = ' ';
  if (text.starts_with("-0.")) text.replace(0, 2, " -");
  return text;
}

std::string GetOrdinal(int number) {
  constexpr const char* endings[] = {"th", "st", "nd", "rd"};
  const int ones = std::abs(number % 10);
  const bool isTeen = std::abs(number / 10 % 10) == 1;
  return std::to_string(number) + endings[ones <= 3 && !isTeen ? ones : 0];
}

}  // namespace platform
