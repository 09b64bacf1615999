#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

namespace engine {

// Results that a tester wants to see: half of the rolls give them.
struct RForcedResults {
  std::optional<int> Card;     // 1 to 42
  std::optional<int> Running;  // 1 to 30
};

// What a tester may ask for on the command line: /R=12345 seeds the dice, /OB=1 forces home runs, /OR=5 the fifth
// running result. In place of "=" any character does. Switches that make no sense are ignored.
struct RTestSwitches {
  std::optional<std::uint32_t> Seed;
  RForcedResults Forced;
};
RTestSwitches ParseTestSwitches(std::span<const std::string_view> parameters);

}  // namespace engine
