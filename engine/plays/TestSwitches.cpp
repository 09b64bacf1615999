#include "engine/plays/TestSwitches.h"

#include <charconv>

#include "engine/plays/CardResults.h"
#include "platform/Text.h"

namespace engine {

namespace {

// The number behind the switch and its separator.
template <class T>
std::optional<T> FindNumber(std::string_view parameter, std::string_view name) {
  const std::size_t start = name.size() + 1;
  if (parameter.size() <= start || platform::ToUpper(parameter.substr(0, name.size())) != name) return std::nullopt;
  T number = 0;
  const char* last = parameter.data() + parameter.size();
  const auto [end, error] = std::from_chars(parameter.data() + start, last, number);
  return error == std::errc() && end == last ? std::optional(number) : std::nullopt;
}

void Force(std::optional<int>& result, std::optional<int> wanted, int highest) {
  if (wanted && *wanted >= 1 && *wanted <= highest) result = wanted;
}

}  // namespace

RTestSwitches ParseTestSwitches(std::span<const std::string_view> parameters) {
  RTestSwitches switches;
  for (const std::string_view parameter : parameters) {
    if (const auto seed = FindNumber<std::uint32_t>(parameter, "/R")) switches.Seed = seed;
    Force(switches.Forced.Card, FindNumber<int>(parameter, "/OB"), card::LastResult);
    Force(switches.Forced.Running, FindNumber<int>(parameter, "/OR"), card::LastRunningResult);
  }
  return switches;
}

}  // namespace engine
