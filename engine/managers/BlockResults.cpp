#include "engine/managers/BlockResults.h"

namespace engine {

namespace {

constexpr int PlaceBits = 11;
constexpr std::uint64_t NoKey = 0;  // of a call that isn't remembered

bool IsMemoizable(const TDAT& argument) {
  const TValueKind kind = argument.GetKind();
  return kind == TValueKind::Null || kind == TValueKind::Team || kind == TValueKind::RosterPlayer ||
         argument.IsBuiltInConstant();
}

// It fits into 20 bits.
std::uint32_t GetArgumentKey(const TDAT& argument) {
  const int which = argument.GetKind() == TValueKind::Symbol
                        ? argument.GetSymbolId()
                        : ToInt(argument.GetSide()) << 8 | ToInt(argument.GetRosterIndex());
  return static_cast<std::uint32_t>(argument.GetKind()) << 16 | static_cast<std::uint32_t>(which);
}

std::uint64_t GetCallKey(int block, std::span<const TDAT> arguments) {
  if (arguments.size() > 2) return NoKey;
  auto key = static_cast<std::uint64_t>(block) << 2 | arguments.size();
  for (const TDAT& argument : arguments) {
    if (!IsMemoizable(argument)) return NoKey;
    key = key << 20 | GetArgumentKey(argument);
  }
  return key;
}

std::size_t GetResultPlace(std::uint64_t key) {
  constexpr std::uint64_t scatter = 0x9E3779B97F4A7C15u;
  return (key * scatter) >> (64 - PlaceBits);
}

}  // namespace

TBlockResultCollection::TBlockResultCollection() : FResults(std::size_t{1} << PlaceBits) {}

const TDAT* TBlockResultCollection::Lookup(int block, std::span<const TDAT> arguments) const {
  const std::uint64_t key = GetCallKey(block, arguments);
  if (key == NoKey) return nullptr;
  const TResult& result = FResults[GetResultPlace(key)];
  return result.Key == key && result.Round == FRound ? &result.Value : nullptr;
}

void TBlockResultCollection::Store(int block, std::span<const TDAT> arguments, const TDAT& value) {
  const std::uint64_t key = GetCallKey(block, arguments);
  if (key != NoKey) FResults[GetResultPlace(key)] = {key, FRound, value};
}

}  // namespace engine
