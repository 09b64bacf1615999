#include "editor/lineups/LineupSpots.h"

#include <algorithm>
#include <utility>

#include "platform/NumberText.h"
#include "reports/statistics/PositionText.h"
#include "storage/teams/DataDisk.h"

namespace lineups {

namespace {

int GetCardPosition(TPosition position) {  // the outfield is one
  return std::min(ToInt(position), ToInt(TPosition::LeftField));
}

}  // namespace

int GetCardRating(const TPlayer& player, TPosition position) {
  if (position == TPosition::None) return 0;
  return player.GetRecord().FieldingRatings[static_cast<std::size_t>(GetCardPosition(position) - 1)];
}

TLineupSpots::TLineupSpots(const storage::TLineup& lineup, const storage::TTeam& team, bool usesDH)
    : FUsesDH(usesDH), FBench(lineup.GetBench()) {
  const storage::TDataDisk& disk = team.GetOrganization().GetDataDisk();
  for (int slot = 1; slot <= PitchersSlot; ++slot) {
    const auto [id, position] = lineup.GetSlot(slot);
    const TPlayer* player = team.GetRosterIndex(id) ? disk.GetPlayerById(id) : nullptr;
    if (player || position == TPosition::DesignatedHitter) At(slot) = {player, position};
  }
  SetUsesDH(usesDH);
}

void TLineupSpots::StoreIn(storage::TLineup& lineup) const {
  for (int slot = 1; slot <= PitchersSlot; ++slot) {
    const tLineupSpot& spot = GetSpot(slot);
    lineup.SetSlot(slot, spot.Player ? spot.Player->GetId() : storage::TPlayerId::None,
                   spot.IsInConflict ? TPosition::None : spot.Position);
  }
  lineup.SetBench(FBench);
}

int TLineupSpots::FindSlot(const TPlayer& player) const {
  const auto found = std::ranges::find(FSpots, &player, &tLineupSpot::Player);
  return found == FSpots.end() ? 0 : static_cast<int>(found - FSpots.begin()) + 1;
}

bool TLineupSpots::IsUsed(TPosition position) const {
  return std::ranges::count(FSpots, position, &tLineupSpot::GetValidPosition) > 0;
}

bool TLineupSpots::IsBenched(const TPlayer& player) const {
  return std::ranges::count(FBench, player.GetId()) > 0;
}

int TLineupSpots::GetFirstIncompleteSlot() const {
  for (int slot = 1; slot <= GetSlotCount(); ++slot) {
    if (GetSpot(slot).GetValidPosition() == TPosition::None) return slot;
  }
  return 1;
}

std::optional<TBatters> TLineupSpots::GetBatters() const {
  TBatters batters;
  for (std::size_t i = 0; i < batters.size(); ++i) batters[i] = FSpots[i].Player;
  return std::ranges::count(batters, nullptr) == 0 ? std::optional(batters) : std::nullopt;
}

void TLineupSpots::SetUsesDH(bool usesDH) {
  FUsesDH = usesDH;
  if (usesDH) {
    const bool pitcherBats = GetSpot(LastBattingSlot).GetValidPosition() == TPosition::Pitcher;
    if (pitcherBats && !GetSpot(PitchersSlot).Player) At(PitchersSlot) = std::exchange(At(LastBattingSlot), {});
    return;
  }
  for (int slot = LastBattingSlot; slot >= 1; --slot) {
    if (GetSpot(slot).Position == TPosition::DesignatedHitter) Delete(slot);
  }
  if (!GetSpot(PitchersSlot).Player) return;
  int slot = LastBattingSlot;  // as in TLineup::RemoveDH
  while (slot > 1 && GetSpot(slot).Player) --slot;
  MovePitcherTo(GetSpot(slot).Player ? LastBattingSlot : slot);
}

bool TLineupSpots::CanAnnounce(const TPlayer& player, int slot) const {
  return slot >= 1 && slot <= GetSlotCount() && !FindSlot(player) && !IsBenched(player);
}

void TLineupSpots::Announce(const TPlayer& player, int slot) {
  const TPosition previous = std::exchange(At(slot), {&player}).GetValidPosition();
  SetPosition(slot, slot == PitchersSlot ? TPosition::Pitcher : ChoosePosition(player, previous));
}

TPosition TLineupSpots::ChoosePosition(const TPlayer& player, TPosition previous) const {
  if (GetCardRating(player, previous) > 0) return previous;
  if (previous == TPosition::DesignatedHitter && !player.IsPitcher()) return previous;
  if (FUsesDH && player.IsPitcher()) return TPosition::None;
  for (int number = 1; number <= ToInt(TPosition::RightField); ++number) {
    const auto position = static_cast<TPosition>(number);
    if (GetCardPosition(position) == player.GetPrimaryPosition() && !IsUsed(position)) return position;
  }
  return TPosition::None;
}

int TLineupSpots::FindRoomBelow(int slot) const {
  for (int below = slot + 2; below <= LastBattingSlot; ++below) {
    if (!GetSpot(below).Player) return below;
  }
  return 0;
}

bool TLineupSpots::CanInsert(const TPlayer& player, int slot) const {
  return slot >= 1 && !FindSlot(player) && FindRoomBelow(slot);
}

void TLineupSpots::Insert(const TPlayer& player, int slot) {
  for (int room = FindRoomBelow(slot); room > slot; --room) Swap(room, room - 1);
  std::erase(FBench, player.GetId());
  Announce(player, slot);
}

bool TLineupSpots::HasBatter(int slot) const {
  return slot >= 1 && slot <= LastBattingSlot && GetSpot(slot).Player;
}

void TLineupSpots::SetPosition(int slot, TPosition position) {
  for (tLineupSpot& spot : FSpots) {
    if (position != TPosition::None && spot.Position == position) spot.IsInConflict = true;
  }
  At(slot).Position = position;
  At(slot).IsInConflict = false;
  if (GetSpot(PitchersSlot).IsInConflict) At(PitchersSlot) = {};  // the pitcher bats after all
  ClearSettledConflicts();
}

// A player displaced from his position returns when the replacement leaves.
void TLineupSpots::ClearSettledConflicts() {
  for (tLineupSpot& spot : FSpots) {
    if (spot.IsInConflict && !IsUsed(spot.Position)) spot.IsInConflict = false;
  }
}

void TLineupSpots::Swap(int slot, int other) {
  std::swap(At(slot), At(other));
}

bool TLineupSpots::CanMovePitcherTo(int slot) const {
  return slot >= 1 && slot <= LastBattingSlot && GetSpot(PitchersSlot).Player;
}

void TLineupSpots::MovePitcherTo(int slot) {
  At(slot) = std::exchange(At(PitchersSlot), {});
  ClearSettledConflicts();
}

void TLineupSpots::Remove(int slot) {
  At(slot) = {};
  ClearSettledConflicts();
}

bool TLineupSpots::CanDelete(int slot) const {
  if (slot < 1 || slot >= LastBattingSlot) return false;
  return std::any_of(FSpots.begin() + slot - 1, FSpots.begin() + LastBattingSlot,
                     [](const tLineupSpot& spot) { return spot.Player; });
}

void TLineupSpots::Delete(int slot) {
  Remove(slot);
  for (; slot < LastBattingSlot; ++slot) Swap(slot, slot + 1);
}

bool TLineupSpots::RemoveThoseWhoLeft(const storage::TTeam& team) {
  const auto before = FSpots;
  for (int slot = 1; slot <= PitchersSlot; ++slot) {
    const auto [player, position, isInConflict] = GetSpot(slot);
    if (!player || team.GetRosterIndex(player->GetId())) continue;
    Remove(slot);
    At(slot).Position = storage::GetEmptySlotsPosition(position);
  }
  return FSpots != before;
}

void TLineupSpots::SwitchBenched(const TPlayer& player) {
  if (std::erase(FBench, player.GetId()) == 0) FBench.push_back(player.GetId());
}

void TLineupSpots::ArrangeLike(const TLineupSpots& other) {
  for (int slot = 1; slot <= LastBattingSlot; ++slot) {
    const TPlayer* batter = other.GetSpot(slot).Player;
    const int present = batter ? FindSlot(*batter) : 0;
    if (HasBatter(present)) Swap(slot, present);
  }
}

std::vector<RPositionItem> GetPositionItems(const TLineupSpots& spots, int slot) {
  const TPlayer& player = *spots.GetSpot(slot).Player;
  std::vector<RPositionItem> items;
  for (int number = 1; number <= ToInt(spots.UsesDH() ? TPosition::DesignatedHitter : TPosition::RightField);
       ++number) {
    const auto position = static_cast<TPosition>(number);
    RPositionItem item{position, statistics::GetPositionMenuCaption(number) + (spots.IsUsed(position) ? "  " : " *")};
    if (position != TPosition::DesignatedHitter) {
      const int rating = GetCardRating(player, position);
      item.Rating = rating > 0 ? platform::IntToStrWidth(rating, 3) : " NR";
      item.IsPrimary = GetCardPosition(position) == player.GetPrimaryPosition();
    }
    items.push_back(std::move(item));
  }
  return items;
}

}  // namespace lineups
