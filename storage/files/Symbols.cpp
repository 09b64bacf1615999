#include "storage/files/Symbols.h"

namespace storage {

namespace {

// Names are Windows-1252: its accented capitals stand 32 before their small letters, like those without accents.
unsigned char ToLower(char character) {
  const auto code = static_cast<unsigned char>(character);
  const bool capital = (code >= 'A' && code <= 'Z') || (code >= 0xC0 && code <= 0xDE && code != 0xD7);
  return static_cast<unsigned char>(capital ? code + 32 : code);
}

}  // namespace

int CompareNames(std::string_view left, std::string_view right) {
  const auto [l, r] = std::ranges::mismatch(left, right, {}, ToLower, ToLower);
  if (l == left.end() || r == right.end()) return (l != left.end()) - (r != right.end());
  return ToLower(*l) - ToLower(*r);
}

}  // namespace storage
