#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "engine/game/Bases.h"

namespace engine {

// What a side may answer during a play: where the runner goes, or the throw. Hold: he stops, or the ball stays.
enum class TPlayOption : std::uint8_t { Hold, First, Second, Third, Home };
constexpr int PlayOptionCount = 5;

// A question that a play puts to one of the sides before it goes on.
struct RInPlayDecision {
  static constexpr int MaxNumber = 25, NoButton = 0;
  enum class TKind : std::uint8_t { None, LeadRunner, TrailingRunner, Throw, Cutoff };

  TKind Kind = TKind::None;
  std::array<std::uint8_t, PlayOptionCount> Buttons{};  // by option: the button that offers it, 1 to 4

  bool IsForOffense() const { return Kind == TKind::LeadRunner || Kind == TKind::TrailingRunner; }
  bool IsForDefense() const { return Kind == TKind::Throw || Kind == TKind::Cutoff; }
  int GetButton(TPlayOption option) const { return Buttons[static_cast<std::size_t>(option)]; }
  bool Offers(TPlayOption option) const { return GetButton(option) != NoButton; }
  std::optional<TPlayOption> FindOption(int button) const;
};

// Finds a decision by its number, counted from 1, and by the bases when the plate appearance began. If the situation
// has no such number, the decision's kind is None.
const RInPlayDecision& GetInPlayDecision(TBaseSituation situation, int number);

}  // namespace engine
