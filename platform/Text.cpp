#include "platform/Text.h"

#include <array>
#include <cstdint>

namespace platform {

namespace {

// What 0x80 to 0x9F stand for; the rest of the code page is as in Unicode. Five codes have no character: they keep
// their number, so that every text comes back unchanged.
constexpr std::array<char16_t, 32> Special = {0x20AC, 0x0081, 0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021,
                                              0x02C6, 0x2030, 0x0160, 0x2039, 0x0152, 0x008D, 0x017D, 0x008F,
                                              0x0090, 0x2018, 0x2019, 0x201C, 0x201D, 0x2022, 0x2013, 0x2014,
                                              0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x009D, 0x017E, 0x0178};

// Letters with a mark that the code page lacks, without it: 0x100 to 0x17F.
constexpr std::string_view Unmarked =
    "AaAaAaCcCcCcCcDdDdEeEeEeEeEeGgGgGgGgHhHhIiIiIiIiIiIiJjKkkLlLlLlL"
    "lLlNnNnNnnNnOoOoOoOoRrRrRrSsSsSsSsTtTtTtUuUuUuUuUuUuWwYyYZzZzZzs";

char ToWindows(std::uint32_t character) {
  if (character < 0x80 || (character >= 0xA0 && character <= 0xFF)) return static_cast<char>(character);
  const auto special = std::find(Special.begin(), Special.end(), character);
  if (special != Special.end()) return static_cast<char>(0x80 + (special - Special.begin()));
  return character >= 0x100 && character - 0x100 < Unmarked.size() ? Unmarked[character - 0x100] : '?';
}

}  // namespace

std::string ToUtf8(std::string_view windows) {
  std::string utf8;
  for (const char c : windows) {
    const auto code = static_cast<unsigned char>(c);
    const std::uint32_t character = code >= 0x80 && code < 0xA0 ? Special[code - 0x80] : code;
    if (character < 0x80) {
      utf8 += c;
    } else if (character < 0x800) {
      utf8 += {static_cast<char>(0xC0 | character >> 6), static_cast<char>(0x80 | (character & 0x3F))};
    } else {
      utf8 += {static_cast<char>(0xE0 | character >> 12), static_cast<char>(0x80 | (character >> 6 & 0x3F)),
               static_cast<char>(0x80 | (character & 0x3F))};
    }
  }
  return utf8;
}

std::string FromUtf8(std::string_view utf8) {
  std::string windows;
  for (std::size_t at = 0; at < utf8.size();) {
    const auto first = static_cast<unsigned char>(utf8[at++]);
    std::uint32_t character = first < 0x80   ? first
                              : first < 0xE0 ? first & 0x1F
                              : first < 0xF0 ? first & 0x0F
                                             : first & 0x07;
    while (at < utf8.size() && (utf8[at] & 0xC0) == 0x80) character = character << 6 | (utf8[at++] & 0x3F);
    windows += ToWindows(character);
  }
  return windows;
}

}  // namespace platform
