#include "league/season/setup/Squad.h"

namespace season {

using storage::TPosition;

namespace {

// Cards count the outfield as one position.
int GetCardPosition(TPosition position) {
  return ToInt(IsOutfield(position) ? TPosition::LeftField : position);
}

}  // namespace

const storage::TSeasonStats& RAthlete::GetSeason() const {
  static const storage::TSeasonStats none;
  return Player->GetSeasonStats() ? *Player->GetSeasonStats() : none;
}

bool RAthlete::Is(std::initializer_list<storage::TCondition> conditions) const {
  return std::ranges::count(conditions, Condition->Condition) > 0;
}

int RAthlete::GetRating(TPosition position) const {
  if (position == TPosition::None || position > TPosition::RightField) return 0;
  return GetCard().FieldingRatings[static_cast<std::size_t>(GetCardPosition(position) - 1)];
}

bool RAthlete::IsAtHome(TPosition position) const {
  return Player->GetPositionGroup() == GetCardPosition(position);
}

void SortAthletes(TAthletes& athletes, const storage::TPlayerSortKeys& keys) {
  const storage::TPlayerGeneralSort order(keys);
  std::ranges::sort(athletes,
                    [&](const RAthlete* a, const RAthlete* b) { return order.Compare(*a->Player, *b->Player) < 0; });
}

TPosition TStarters::GetPosition(const RAthlete& athlete) const {
  const auto found = std::ranges::find(FAt, &athlete);
  return found == FAt.end() ? TPosition::None : static_cast<TPosition>(found - FAt.begin());
}

TAthletes TStarters::GetBatters() const {
  TAthletes batters(FAt.begin() + ToInt(TPosition::Catcher), FAt.end());
  std::erase(batters, nullptr);
  return batters;
}

}  // namespace season
