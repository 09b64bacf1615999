#include "storage/settings/Colors.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace storage {

TColor ScaleColor(int percent, TColor color) {
  const auto scale = [&](int part) { return std::min(part * percent / 100, 255); };
  return MakeColor(scale(GetRed(color)), scale(GetGreen(color)), scale(GetBlue(color)));
}

TColor BlendColor(TColor from, TColor to, int step, int steps) {
  const auto blend = [&](int a, int b) { return a + step * (b - a) / steps; };
  return MakeColor(blend(GetRed(from), GetRed(to)), blend(GetGreen(from), GetGreen(to)),
                   blend(GetBlue(from), GetBlue(to)));
}

std::string PaletteToStr(const TPalette& colors) {
  std::string text;
  for (const TColor color : colors) {
    if (!text.empty()) text += ',';
    text += color == TColor::None ? "*"
                                  : '(' + std::to_string(GetRed(color)) + ',' + std::to_string(GetGreen(color)) + ',' +
                                        std::to_string(GetBlue(color)) + ')';
  }
  return text;
}

TPalette StrToPalette(std::string_view text, const TPalette& defaults) {
  constexpr std::size_t Outside = 3;
  TPalette colors;
  std::array<std::uint8_t, 3> parts{};
  std::size_t part = Outside;
  bool startsEntry = true;  // else a comma has to come
  const auto require = [](bool condition) {
    if (!condition) throw std::range_error("Syntax error in palette entries.");
  };
  for (const char c : text) {
    if (c >= '0' && c <= '9') {
      require(part != Outside);
      parts[part] = static_cast<std::uint8_t>(parts[part] * 10 + c - '0');
    } else if (c == '(') {
      require(part == Outside && startsEntry);
      if (colors.size() == defaults.size()) break;
      part = 0;
      parts = {};
    } else if (c == ')') {
      require(part == 2);
      colors.push_back(MakeColor(parts[0], parts[1], parts[2]));
      part = Outside;
      startsEntry = false;
    } else if (c == ',') {
      require(part == Outside ? !startsEntry : part < 2);
      if (part == Outside) {
        startsEntry = true;
      } else {
        ++part;
      }
    } else if (c == '*') {
      require(part == Outside && startsEntry);
      if (colors.size() == defaults.size()) throw std::range_error("Palette overflow.");
      colors.push_back(TColor::None);
      startsEntry = false;
    } else {
      throw std::range_error("Invalid character in palette.");
    }
  }
  return colors.size() < defaults.size() ? defaults : colors;
}

}  // namespace storage
