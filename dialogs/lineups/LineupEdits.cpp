#include "dialogs/lineups/LineupEdits.h"

#include <algorithm>

#include "reports/statistics/PositionText.h"

namespace dialogs {

using engine::NoPlayer;
using storage::TRole;

namespace {

// 0: he has never played there.
int GetRating(const storage::TPlayer& player, TPosition position) {
  const int group = std::min(ToInt(position), OutfieldGroup);
  return player.GetRecord().FieldingRatings[static_cast<std::size_t>(group - 1)];
}

bool IsPositionTaken(const TLineupCard& card, TPosition position) {
  return card.GetPositionPlayer(position) != NoPlayer;
}

void MoveBatter(TLineupCard& card, int from, int to) {
  card.AssignSlot(to, card.GetSlotPlayer(from), card.GetSlotPosition(from));
}

std::string ListMissing(const engine::TPositionSet& missing, std::string (*getText)(int)) {
  std::string text;
  for (int i = 1; i <= TLineupCard::SlotCount; ++i) {
    if (missing[static_cast<std::size_t>(i)]) text += (text.empty() ? "" : ",") + getText(i);
  }
  return text;
}

}  // namespace

TPosition ChoosePosition(const TLineupCard& card, int slot, TRosterIndex index) {
  const storage::TPlayer* player = card.GetPlayer(index);
  if (!player) return TPosition::None;
  const TPosition present = card.GetSlotPosition(slot);
  const auto primary = static_cast<TPosition>(player->GetPrimaryPosition());
  if (present == TPosition::DesignatedHitter && primary != TPosition::Pitcher) return present;
  if (present != TPosition::None && GetRating(*player, present) != 0) return present;
  if (primary == TPosition::Pitcher && card.HasDHRule()) return TPosition::None;
  if (primary > TPosition::LeftField) return TPosition::None;  // he only bats
  if (primary != TPosition::LeftField) return IsPositionTaken(card, primary) ? TPosition::None : primary;
  for (const TPosition position : {TPosition::LeftField, TPosition::CenterField, TPosition::RightField}) {
    if (!IsPositionTaken(card, position)) return position;
  }
  return TPosition::None;
}

void InsertIntoOrder(TLineupCard& card, int slot) {
  int empty = slot;
  while (empty < engine::BattingSlots && card.GetSlotPlayer(empty) != NoPlayer) ++empty;
  for (; empty > slot; --empty) MoveBatter(card, empty - 1, empty);
}

void DeleteFromOrder(TLineupCard& card, int slot) {
  for (; slot < engine::BattingSlots; ++slot) MoveBatter(card, slot + 1, slot);
  card.AssignSlot(engine::BattingSlots, NoPlayer, TPosition::None);
}

void SwapSlots(TLineupCard& card, int first, int second) {
  const TRosterIndex player = card.GetSlotPlayer(second);
  const TPosition position = card.GetSlotPosition(second);
  MoveBatter(card, first, second);
  card.AssignSlot(first, player, position);
}

bool NeedsChange(const TLineupCard& card, int slot) {
  if (card.GetSlotPosition(slot) == TPosition::None) return true;
  const TRole role = card.GetStatus(card.GetSlotPlayer(slot))->Role;
  return role == TRole::Ejected || role == TRole::Injured || role == TRole::Restricted;
}

bool IsOrderEmpty(const TLineupCard& card) {
  for (int slot = 1; slot <= card.GetSlotsInUse(); ++slot) {
    if (card.GetSlotPlayer(slot) != NoPlayer) return false;
  }
  return true;
}

int FindOpenSlot(const TLineupCard& card) {
  for (int slot = 1; slot <= card.GetSlotsInUse(); ++slot) {
    if (card.GetSlotPlayer(slot) == NoPlayer) return slot;
  }
  for (int slot = 1; slot <= card.GetSlotsInUse(); ++slot) {
    if (NeedsChange(card, slot)) return slot;
  }
  return 0;
}

bool GivesUpDH(const TLineupCard& card) {
  const TLineupCard::RMissing missing = card.GetMissing();
  return missing.IsComplete && missing.Slots.any();
}

std::string GetMissingText(const TLineupCard& card) {
  const TLineupCard::RMissing missing = card.GetMissing();
  std::string text = "The lineup you have authorized is incomplete.";
  if (missing.Slots.any()) {
    text += "\rMissing offense : " + ListMissing(missing.Slots, [](int slot) {
              return slot == engine::PitchersSlot ? std::string("P") : std::to_string(slot);
            });
  }
  if (missing.Positions.any()) text += "\rMissing defense : " + GetMissingPositionsText(card);
  return text;
}

std::string GetMissingPositionsText(const TLineupCard& card) {
  return ListMissing(card.GetMissing().Positions, [](int position) {
    return statistics::GetPositionText(position, statistics::TPositionForm::Short);
  });
}

std::vector<RPositionChoice> GetPositionChoices(const TLineupCard& card, int slot, engine::TPositionSet positions) {
  std::vector<RPositionChoice> choices;
  const storage::TPlayer* player = card.GetPlayer(card.GetSlotPlayer(slot));
  if (!player || slot > engine::BattingSlots) return choices;
  for (int i = 1; i <= ToInt(TPosition::DesignatedHitter); ++i) {
    if (!positions[static_cast<std::size_t>(i)]) continue;
    const auto position = static_cast<TPosition>(i);
    RPositionChoice choice = {position, statistics::GetPositionMenuCaption(i)};
    choice.Caption += IsPositionTaken(card, position) ? "  " : " *";
    if (position != TPosition::DesignatedHitter) {
      const int rating = GetRating(*player, position);
      const std::string text = rating != 0 ? std::to_string(rating) : "NR";
      choice.Caption += '\t' + std::string(text.size() < 2 ? 2 : 0, ' ') + text;  // two blanks are as wide as a digit
      choice.IsPrimary = std::min(i, OutfieldGroup) == player->GetPrimaryPosition();
    }
    choices.push_back(std::move(choice));
  }
  return choices;
}

}  // namespace dialogs
