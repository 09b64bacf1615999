#pragma once

#include <array>
#include <cstdint>

namespace engine {

// A question that a play puts to one of the sides before it goes on: hold the runner or send him, where to throw.
// Options run from 0; each has a button from 1 to 4, or none.
struct RInPlayDecision {
  static constexpr std::uint8_t OffenseAnswers = 1, DefenseAnswers = 8, SecondCaptions = 16;

  std::uint8_t Flags = 0;
  std::array<std::uint8_t, 5> Buttons{};  // 0: not offered

  bool IsForOffense() const { return (Flags & OffenseAnswers) != 0; }
  bool IsForDefense() const { return (Flags & DefenseAnswers) != 0; }
  int FindOption(int button) const;  // -1: none has this button
};

// By the base situation when the plate appearance began, and the decision's number from 1 to 25. Where a play can't
// ask, nobody answers.
const RInPlayDecision& GetInPlayDecision(int baseSituation, int number);

}  // namespace engine
