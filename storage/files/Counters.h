#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <stdexcept>

namespace storage {

// Sums of a season, stored one after another. Each has its name in the enum TCounter, which ends with Count.
template <class TCounter>
class TCounters {
public:
  static constexpr std::size_t Count = static_cast<std::size_t>(TCounter::Count);
  static constexpr std::size_t Size = 4 * Count;

  std::int32_t& operator[](TCounter counter) { return FValues[static_cast<std::size_t>(counter)]; }
  std::int32_t operator[](TCounter counter) const { return FValues[static_cast<std::size_t>(counter)]; }

  TCounters& operator+=(const TCounters& other) {
    for (std::size_t i = 0; i < Count; ++i) {
      if (__builtin_add_overflow(FValues[i], other.FValues[i], &FValues[i])) {
        throw std::overflow_error("A sum of the season's statistics is too large.");
      }
    }
    return *this;
  }
  // For numbers that are only shown. Even if a file is damaged, the sum of a hundred of these fits an int.
  void AddClamped(const TCounters& other) {
    constexpr std::int64_t most = 9'999'999;
    for (std::size_t i = 0; i < Count; ++i) {
      FValues[i] = static_cast<std::int32_t>(std::clamp(std::int64_t{FValues[i]} + other.FValues[i], {}, most));
    }
  }
  bool operator==(const TCounters&) const = default;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& counters) {
    for (std::size_t i = 0; i < Count; ++i) codec.I32(4 * i, counters.FValues[i]);
  }

private:
  std::array<std::int32_t, Count> FValues{};
};

}  // namespace storage
