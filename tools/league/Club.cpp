#include "tools/league/Club.h"

#include <algorithm>

namespace starter {

namespace {

// The hardest places first, and the runs that a better glove saves there.
constexpr struct {
  TPosition Position;
  double Glove;
} Places[] = {{TPosition::Catcher, 5},    {TPosition::Shortstop, 6}, {TPosition::CenterField, 5},
              {TPosition::SecondBase, 5}, {TPosition::ThirdBase, 4}, {TPosition::RightField, 3},
              {TPosition::LeftField, 2},  {TPosition::FirstBase, 2}, {TPosition::DesignatedHitter, 0}};

double GetOnBase(const RPerson& player) {
  const TChances& chances = player.Chances;
  return chances[Index(TEvent::Walk)] + chances[Index(TEvent::Single)] + chances[Index(TEvent::Double)] +
         0.01 * player.Skills.Speed;
}

// Takes the best by a measure out of the first `count` of a list.
template <class TMeasure>
RBattingOrder::RSlot Take(std::vector<RBattingOrder::RSlot>& batters, std::ptrdiff_t count, TMeasure measure) {
  const auto best = std::max_element(batters.begin(), batters.begin() + count, [&](const auto& a, const auto& b) {
    return measure(*a.Player) < measure(*b.Player);
  });
  const RBattingOrder::RSlot slot = *best;
  batters.erase(best);
  return slot;
}

}  // namespace

RBattingOrder PickBattingOrder(const std::vector<RPerson*>& available, storage::THand opponent, RPerson& pitcher,
                               bool usesDesignatedHitter) {
  std::vector<RPerson*> left;
  std::ranges::copy_if(available, std::back_inserter(left), [](const RPerson* person) { return !person->IsPitcher(); });
  std::vector<RBattingOrder::RSlot> batters;
  for (const auto& [position, glove] : Places) {
    if (position == TPosition::DesignatedHitter && !usesDesignatedHitter) break;
    constexpr double strange = 1000, second = 6;
    const auto getWorth = [&](const RPerson* person) {
      const double worth = person->GetValue(opponent) + glove * person->Skills.Glove + person->Form;
      if (position == TPosition::DesignatedHitter || person->Positions.front() == position) return worth;
      return worth - (person->Plays(position) ? second : strange);
    };
    const auto best = std::ranges::max_element(left, {}, getWorth);
    batters.push_back({*best, position});
    left.erase(best);
  }

  std::ranges::sort(batters, std::greater(), [&](const auto& slot) { return slot.Player->GetValue(opponent); });
  RBattingOrder order;
  order.Slots.push_back(Take(batters, 6, GetOnBase));
  order.Slots.push_back(Take(batters, 5, GetOnBase));
  order.Slots.push_back(Take(batters, 1, GetOnBase));
  order.Slots.push_back(Take(batters, 3, [](const RPerson& p) { return p.Chances[Index(TEvent::HomeRun)]; }));
  std::ranges::copy(batters, std::back_inserter(order.Slots));
  if (!usesDesignatedHitter) order.Slots.push_back({&pitcher, TPosition::Pitcher});
  return order;
}

}  // namespace starter
