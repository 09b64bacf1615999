#include "dialogs/lineups/SeriesLineups.h"

#include <algorithm>

#include "engine/game/LineupCard.h"

namespace dialogs {

using storage::TLineup;

TLineup MakePitcherLineup(storage::TPlayerId pitcher, bool usesDH) {
  TLineup lineup;
  lineup.SetSlot(usesDH ? TLineup::SlotCount : 9, pitcher, storage::TPosition::Pitcher);
  return lineup;
}

bool IsLineupForTeam(const TLineup& lineup, const engine::TLineupCard& card) {
  const int lastSlot = lineup.GetInfo().UsesDH ? TLineup::SlotCount : 9;
  for (int slot = 1; slot <= lastSlot; ++slot) {
    const storage::TPlayerId player = lineup.GetSlot(slot).Player;
    if (player != storage::TPlayerId::None && card.FindPlayer(player) == engine::NoPlayer) return false;
  }
  return true;
}

RSeriesList UpdateSeriesList(const std::vector<std::optional<TLineup>>& entries, const std::vector<TLineup>& saved,
                             const engine::TLineupCard& card) {
  RSeriesList list;
  for (const auto& entry : entries) {
    const auto found = std::ranges::find_if(saved, [&entry](const TLineup& lineup) {
      return entry && storage::CompareNames(lineup.Name, entry->Name) == 0;
    });
    const bool isKnown = entry && (found != saved.end() || entry->IsTemporary());
    if (isKnown && IsLineupForTeam(*entry, card)) {
      list.Lineups.push_back(found != saved.end() ? *found : *entry);
    } else {
      ++list.Removed;
    }
  }
  return list;
}

}  // namespace dialogs
