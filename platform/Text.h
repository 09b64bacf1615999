#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace platform {

// Letter case of file names, settings and names of programs: plain letters only.
constexpr char ToUpper(char c) {
  return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
}

inline std::string ToUpper(std::string_view text) {
  std::string upper(text);
  std::transform(upper.begin(), upper.end(), upper.begin(), [](char c) { return ToUpper(c); });
  return upper;
}

inline std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
  return lower;
}

constexpr bool EqualsInAnyCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return ToUpper(x) == ToUpper(y); });
}

constexpr bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

// Stored texts are Windows-1252. Accents that it lacks are dropped; other characters become question marks.
std::string ToUtf8(std::string_view windows);
std::string FromUtf8(std::string_view utf8);

}  // namespace platform
