#pragma once

#include <cstdint>

namespace platform {

// The only source of random numbers. The same seed gives the same game, so the order of the draws matters.
class TRandom {
public:
  explicit TRandom(std::uint32_t seed) : FSeed(seed) {}

  // From 0 to n - 1.
  int Draw(int n) {
    FSeed = FSeed * 134775813u + 1u;
    return static_cast<int>((static_cast<std::uint64_t>(FSeed) * static_cast<std::uint32_t>(n)) >> 32);
  }

  std::uint32_t GetSeed() const { return FSeed; }

private:
  std::uint32_t FSeed;
};

}  // namespace platform
