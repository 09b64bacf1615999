#include "engine/game/InPlayDecisions.h"

#include <algorithm>
#include <cstddef>
#include <span>

namespace engine {

namespace {

// Flags, then the button of each option. The first row of a situation is decision 1.
using TDecisions = std::span<const RInPlayDecision>;
constexpr RInPlayDecision None[] = {
    {5, {2, 0, 0, 1, 0}},
};
constexpr RInPlayDecision Third[] = {
    {5, {2, 0, 0, 0, 1}},
    {5, {2, 0, 0, 0, 1}},
    {5, {2, 0, 0, 0, 1}},
    {5, {2, 0, 0, 0, 1}},
};
constexpr RInPlayDecision SecondAndThird[] = {
    {5, {2, 0, 0, 0, 1}}, {5, {2, 0, 0, 1, 0}}, {8, {0, 0, 0, 2, 1}}, {3, {2, 0, 0, 1, 0}},  {24, {2, 0, 0, 1, 0}},
    {5, {2, 0, 0, 0, 1}}, {8, {2, 0, 0, 0, 1}}, {3, {2, 0, 1, 0, 0}}, {24, {2, 0, 1, 0, 0}}, {5, {2, 0, 0, 0, 1}},
};
constexpr RInPlayDecision Loaded[] = {
    {5, {2, 0, 0, 0, 1}},  {8, {2, 0, 0, 0, 1}},  {3, {2, 0, 0, 1, 0}},  {24, {2, 0, 0, 1, 0}}, {5, {2, 0, 0, 0, 1}},
    {5, {2, 0, 0, 1, 0}},  {8, {3, 0, 0, 2, 1}},  {8, {2, 0, 0, 0, 1}},  {3, {2, 0, 0, 1, 0}},  {3, {2, 0, 1, 0, 0}},
    {24, {3, 0, 2, 1, 0}}, {24, {2, 0, 0, 1, 0}}, {24, {2, 0, 1, 0, 0}}, {5, {2, 0, 0, 1, 0}},  {5, {2, 0, 1, 0, 0}},
    {8, {0, 0, 3, 2, 1}},  {3, {2, 0, 1, 0, 0}},  {8, {3, 0, 0, 2, 1}},  {24, {2, 0, 1, 0, 0}}, {8, {2, 0, 0, 0, 1}},
    {3, {2, 0, 0, 1, 0}},  {24, {2, 0, 0, 1, 0}}, {24, {3, 0, 2, 1, 0}}, {5, {2, 0, 0, 0, 1}},
};
constexpr RInPlayDecision Second[] = {
    {5, {2, 0, 0, 1, 0}}, {5, {2, 0, 0, 0, 1}},  {8, {2, 0, 0, 0, 1}},
    {3, {2, 0, 1, 0, 0}}, {24, {2, 0, 1, 0, 0}}, {8, {2, 0, 0, 1, 0}},
};
constexpr RInPlayDecision FirstAndSecond[] = {
    {5, {2, 0, 0, 0, 1}},  {8, {2, 0, 0, 0, 1}},  {3, {2, 0, 0, 1, 0}}, {24, {2, 0, 0, 1, 0}}, {5, {2, 0, 0, 0, 1}},
    {5, {2, 0, 0, 1, 0}},  {8, {3, 0, 0, 2, 1}},  {8, {2, 0, 0, 0, 1}}, {3, {2, 0, 0, 1, 0}},  {3, {2, 0, 1, 0, 0}},
    {24, {3, 0, 2, 1, 0}}, {24, {2, 0, 0, 1, 0}}, {5, {2, 0, 0, 1, 0}}, {5, {2, 0, 1, 0, 0}},  {24, {2, 0, 1, 0, 0}},
    {5, {2, 0, 1, 2, 0}},  {8, {3, 0, 2, 1, 0}},  {8, {2, 0, 0, 1, 0}}, {8, {0, 0, 2, 1, 0}},
};
constexpr RInPlayDecision First[] = {
    {5, {2, 0, 0, 0, 1}}, {8, {2, 0, 0, 0, 1}}, {3, {2, 0, 0, 1, 0}},  {24, {2, 0, 0, 1, 0}}, {5, {2, 0, 0, 1, 0}},
    {8, {2, 0, 0, 1, 0}}, {3, {2, 0, 1, 0, 0}}, {24, {2, 0, 1, 0, 0}}, {5, {2, 0, 1, 0, 0}},  {8, {2, 0, 1, 0, 0}},
};
constexpr RInPlayDecision FirstAndThird[] = {
    {8, {2, 0, 1, 0, 0}}, {8, {2, 0, 1, 0, 0}},  {8, {0, 2, 1, 0, 0}},  {8, {2, 0, 1, 0, 0}}, {5, {2, 0, 0, 0, 1}},
    {8, {2, 0, 0, 0, 1}}, {3, {2, 0, 0, 1, 0}},  {24, {2, 0, 0, 1, 0}}, {5, {2, 0, 0, 1, 0}}, {8, {2, 0, 0, 1, 0}},
    {3, {2, 0, 1, 0, 0}}, {24, {2, 0, 1, 0, 0}}, {5, {2, 0, 0, 0, 1}},  {8, {2, 0, 0, 0, 1}}, {5, {3, 0, 2, 0, 1}},
    {3, {2, 0, 1, 0, 0}}, {24, {2, 0, 1, 0, 0}}, {8, {0, 0, 2, 0, 1}},  {5, {2, 0, 0, 0, 1}}, {8, {2, 0, 1, 0, 0}},
    {5, {1, 0, 0, 0, 2}}, {24, {2, 0, 0, 0, 1}}, {8, {2, 0, 1, 0, 0}},  {1, {2, 0, 0, 0, 1}}, {8, {2, 0, 0, 0, 1}},
};

constexpr TDecisions Situations[] = {None, Third, SecondAndThird, Loaded, Second, FirstAndSecond, First, FirstAndThird};

constexpr RInPlayDecision NoDecision;

}  // namespace

int RInPlayDecision::FindOption(int button) const {
  const auto found = std::ranges::find(Buttons, button);
  return button == 0 || found == Buttons.end() ? -1 : static_cast<int>(found - Buttons.begin());
}

const RInPlayDecision& GetInPlayDecision(int baseSituation, int number) {
  const TDecisions decisions = Situations[baseSituation];
  const auto index = static_cast<std::size_t>(number - 1);
  return index < decisions.size() ? decisions[index] : NoDecision;
}

}  // namespace engine
