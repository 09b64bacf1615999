#include "engine/game/InPlayDecisions.h"

#include <algorithm>
#include <cstddef>
#include <span>

namespace engine {

namespace {

// The buttons for holding, first, second, third and home. The first entry of a situation is decision 1.
using enum RInPlayDecision::TKind;
using TDecisions = std::span<const RInPlayDecision>;
constexpr RInPlayDecision WithEmpty[] = {
    {LeadRunner, {2, 0, 0, 1, 0}},
};
constexpr RInPlayDecision WithThird[] = {
    {LeadRunner, {2, 0, 0, 0, 1}},
    {LeadRunner, {2, 0, 0, 0, 1}},
    {LeadRunner, {2, 0, 0, 0, 1}},
    {LeadRunner, {2, 0, 0, 0, 1}},
};
constexpr RInPlayDecision WithSecondAndThird[] = {
    {LeadRunner, {2, 0, 0, 0, 1}},     {LeadRunner, {2, 0, 0, 1, 0}},     {Throw, {0, 0, 0, 2, 1}},
    {TrailingRunner, {2, 0, 0, 1, 0}}, {Cutoff, {2, 0, 0, 1, 0}},         {LeadRunner, {2, 0, 0, 0, 1}},
    {Throw, {2, 0, 0, 0, 1}},          {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {2, 0, 1, 0, 0}},
    {LeadRunner, {2, 0, 0, 0, 1}},
};
constexpr RInPlayDecision WithLoaded[] = {
    {LeadRunner, {2, 0, 0, 0, 1}},     {Throw, {2, 0, 0, 0, 1}},          {TrailingRunner, {2, 0, 0, 1, 0}},
    {Cutoff, {2, 0, 0, 1, 0}},         {LeadRunner, {2, 0, 0, 0, 1}},     {LeadRunner, {2, 0, 0, 1, 0}},
    {Throw, {3, 0, 0, 2, 1}},          {Throw, {2, 0, 0, 0, 1}},          {TrailingRunner, {2, 0, 0, 1, 0}},
    {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {3, 0, 2, 1, 0}},         {Cutoff, {2, 0, 0, 1, 0}},
    {Cutoff, {2, 0, 1, 0, 0}},         {LeadRunner, {2, 0, 0, 1, 0}},     {LeadRunner, {2, 0, 1, 0, 0}},
    {Throw, {0, 0, 3, 2, 1}},          {TrailingRunner, {2, 0, 1, 0, 0}}, {Throw, {3, 0, 0, 2, 1}},
    {Cutoff, {2, 0, 1, 0, 0}},         {Throw, {2, 0, 0, 0, 1}},          {TrailingRunner, {2, 0, 0, 1, 0}},
    {Cutoff, {2, 0, 0, 1, 0}},         {Cutoff, {3, 0, 2, 1, 0}},         {LeadRunner, {2, 0, 0, 0, 1}},
};
constexpr RInPlayDecision WithSecond[] = {
    {LeadRunner, {2, 0, 0, 1, 0}},     {LeadRunner, {2, 0, 0, 0, 1}}, {Throw, {2, 0, 0, 0, 1}},
    {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {2, 0, 1, 0, 0}},     {Throw, {2, 0, 0, 1, 0}},
};
constexpr RInPlayDecision WithFirstAndSecond[] = {
    {LeadRunner, {2, 0, 0, 0, 1}},     {Throw, {2, 0, 0, 0, 1}},      {TrailingRunner, {2, 0, 0, 1, 0}},
    {Cutoff, {2, 0, 0, 1, 0}},         {LeadRunner, {2, 0, 0, 0, 1}}, {LeadRunner, {2, 0, 0, 1, 0}},
    {Throw, {3, 0, 0, 2, 1}},          {Throw, {2, 0, 0, 0, 1}},      {TrailingRunner, {2, 0, 0, 1, 0}},
    {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {3, 0, 2, 1, 0}},     {Cutoff, {2, 0, 0, 1, 0}},
    {LeadRunner, {2, 0, 0, 1, 0}},     {LeadRunner, {2, 0, 1, 0, 0}}, {Cutoff, {2, 0, 1, 0, 0}},
    {LeadRunner, {2, 0, 1, 2, 0}},     {Throw, {3, 0, 2, 1, 0}},      {Throw, {2, 0, 0, 1, 0}},
    {Throw, {0, 0, 2, 1, 0}},
};
constexpr RInPlayDecision WithFirst[] = {
    {LeadRunner, {2, 0, 0, 0, 1}},     {Throw, {2, 0, 0, 0, 1}},      {TrailingRunner, {2, 0, 0, 1, 0}},
    {Cutoff, {2, 0, 0, 1, 0}},         {LeadRunner, {2, 0, 0, 1, 0}}, {Throw, {2, 0, 0, 1, 0}},
    {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {2, 0, 1, 0, 0}},     {LeadRunner, {2, 0, 1, 0, 0}},
    {Throw, {2, 0, 1, 0, 0}},
};
constexpr RInPlayDecision WithFirstAndThird[] = {
    {Throw, {2, 0, 1, 0, 0}},          {Throw, {2, 0, 1, 0, 0}},          {Throw, {0, 2, 1, 0, 0}},
    {Throw, {2, 0, 1, 0, 0}},          {LeadRunner, {2, 0, 0, 0, 1}},     {Throw, {2, 0, 0, 0, 1}},
    {TrailingRunner, {2, 0, 0, 1, 0}}, {Cutoff, {2, 0, 0, 1, 0}},         {LeadRunner, {2, 0, 0, 1, 0}},
    {Throw, {2, 0, 0, 1, 0}},          {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {2, 0, 1, 0, 0}},
    {LeadRunner, {2, 0, 0, 0, 1}},     {Throw, {2, 0, 0, 0, 1}},          {LeadRunner, {3, 0, 2, 0, 1}},
    {TrailingRunner, {2, 0, 1, 0, 0}}, {Cutoff, {2, 0, 1, 0, 0}},         {Throw, {0, 0, 2, 0, 1}},
    {LeadRunner, {2, 0, 0, 0, 1}},     {Throw, {2, 0, 1, 0, 0}},          {LeadRunner, {1, 0, 0, 0, 2}},
    {Cutoff, {2, 0, 0, 0, 1}},         {Throw, {2, 0, 1, 0, 0}},          {LeadRunner, {2, 0, 0, 0, 1}},
    {Throw, {2, 0, 0, 0, 1}},
};

constexpr TDecisions Situations[] = {WithEmpty,  WithThird,          WithSecondAndThird, WithLoaded,
                                     WithSecond, WithFirstAndSecond, WithFirst,          WithFirstAndThird};

constexpr RInPlayDecision NoDecision;

}  // namespace

std::optional<TPlayOption> RInPlayDecision::FindOption(int button) const {
  const auto found = std::ranges::find(Buttons, button);
  if (button == NoButton || found == Buttons.end()) return std::nullopt;
  return static_cast<TPlayOption>(found - Buttons.begin());
}

const RInPlayDecision& GetInPlayDecision(TBaseSituation situation, int number) {
  const TDecisions decisions = Situations[ToInt(situation)];
  const auto index = static_cast<std::size_t>(number - 1);
  return index < decisions.size() ? decisions[index] : NoDecision;
}

}  // namespace engine
