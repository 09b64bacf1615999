#pragma once

#include <cstdint>
#include <span>

namespace platform {

// FNV-1a: it detects damage and changes, but is no protection against forgery.
inline std::uint64_t GetChecksum(std::span<const std::uint8_t> bytes) {
  std::uint64_t sum = 0xcbf29ce484222325;
  for (const std::uint8_t byte : bytes) sum = (sum ^ byte) * 0x100000001b3;
  return sum;
}

}  // namespace platform
