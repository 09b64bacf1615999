#pragma once

#include <algorithm>
#include <array>
#include <initializer_list>
#include <vector>

#include "storage/season/PlayerStatus.h"
#include "storage/teams/PlayerSort.h"

// The players that the steps of the lineup check work on.
namespace season {

// A player of the roster, and how he is today.
struct RAthlete {
  const storage::TPlayer* Player = nullptr;
  const storage::RConditionRecord* Condition = nullptr;

  const storage::RPlayerRecord& GetCard() const { return Player->GetRecord(); }
  const storage::TSeasonStats& GetSeason() const;  // all zero when his card has none
  bool IsOut() const { return Condition->Restriction != storage::TRestriction::None; }
  bool Is(std::initializer_list<storage::TCondition> conditions) const;
  int GetRating(storage::TPosition position) const;  // 0: he doesn't play there
  bool IsAtHome(storage::TPosition position) const;  // it is his main position; the outfield counts as one
};

using TAthletes = std::vector<const RAthlete*>;

void SortAthletes(TAthletes& athletes, const storage::TPlayerSortKeys& keys);

template <class TTest>
const RAthlete* FindFirst(const TAthletes& athletes, TTest test) {
  const auto found = std::ranges::find_if(athletes, [&](const RAthlete* athlete) { return test(*athlete); });
  return found == athletes.end() ? nullptr : *found;
}

constexpr bool IsOutfield(storage::TPosition position) {
  return position >= storage::TPosition::LeftField && position <= storage::TPosition::RightField;
}

// Who starts at each position.
class TStarters {
public:
  const RAthlete*& operator[](storage::TPosition position) { return FAt.at(static_cast<std::size_t>(position)); }
  const RAthlete* operator[](storage::TPosition position) const { return FAt.at(static_cast<std::size_t>(position)); }
  bool Has(const RAthlete& athlete) const { return std::ranges::count(FAt, &athlete) > 0; }
  storage::TPosition GetPosition(const RAthlete& athlete) const;
  TAthletes GetBatters() const;  // all but the pitcher

private:
  std::array<const RAthlete*, 11> FAt{};
};

}  // namespace season
