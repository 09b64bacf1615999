#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace storage {

// Red, green and blue in this order from the lowest byte up.
enum class TColor : std::uint32_t { None = 0x1FFFFFFF };

constexpr TColor MakeColor(int red, int green, int blue) {
  return static_cast<TColor>(red + 256 * green + 65536 * blue);
}
constexpr int GetRed(TColor color) {
  return static_cast<int>(color) & 0xFF;
}
constexpr int GetGreen(TColor color) {
  return static_cast<int>(color) >> 8 & 0xFF;
}
constexpr int GetBlue(TColor color) {
  return static_cast<int>(color) >> 16 & 0xFF;
}

TColor ScaleColor(int percent, TColor color);
TColor BlendColor(TColor from, TColor to, int step, int steps);

// The colors of a settings key: "(255,0,0),*" is red and none.
using TPalette = std::vector<TColor>;
std::string PaletteToStr(const TPalette& colors);

// Returns all the defaults if the text has fewer colors. A text that isn't a list of colors throws.
TPalette StrToPalette(std::string_view text, const TPalette& defaults);

}  // namespace storage
