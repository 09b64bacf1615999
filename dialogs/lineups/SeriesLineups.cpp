#include "dialogs/lineups/SeriesLineups.h"

#include <algorithm>
#include <numeric>

#include "dialogs/lineups/LineupEdits.h"
#include "dialogs/lineups/LineupTexts.h"
#include "engine/game/Engine.h"
#include "engine/game/SeriesLineup.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace dialogs {

using storage::TLineup;

namespace {

using TSeriesEntries = std::vector<std::optional<TLineup>>;

std::string NameEntry(const TSeriesEntries& entries, std::size_t index, const char* list, const TLineupCard& card) {
  const std::string name = entries[index] ? " (" + GetLineupTexts(*entries[index], &card).Name + ")" : "";
  return "Entry " + std::to_string(index + 1) + " of \"" + list + "\"" + name;
}

std::string DescribeRemoval(const std::optional<TLineup>& entry, bool isKnown, const TLineupCard& card) {
  if (!entry) return "an entry without a lineup";
  const std::string lineup = entry->IsTemporary() ? "" : '"' + entry->Name + "\": ";
  for (int slot = 1; slot <= TLineup::SlotCount; ++slot) {
    const storage::TPlayerId id = entry->GetSlot(slot).Player;
    if (id == storage::TPlayerId::None || card.FindPlayer(id) != engine::NoPlayer) continue;
    const storage::TPlayer* player = card.GetTeam()->GetOrganization().GetDataDisk().GetPlayerById(id);
    return lineup + (player ? player->GetName(storage::TNameFormat::FirstLast) : "a player") + " has left the team";
  }
  return lineup + (isKnown ? "it has no designated hitter" : "it is no longer among the team's saved lineups");
}

// Empty when the two make a complete lineup.
std::string FindMissing(const std::optional<TLineup>& starter, const std::optional<TLineup>& batters,
                        const TLineupCard& card) {
  const TLineup lineup = engine::MakeSeriesLineup(starter, batters, card.HasDHRule());
  const auto trial = card.Clone();
  trial->LoadLineup(&lineup);
  if (trial->IsComplete()) return "";
  const bool isOfWrongKind = card.HasDHRule() && batters && !batters->GetInfo().UsesDH;
  return GetMissingText(*trial) + (isOfWrongKind ? "\r\rThis series needs lineups marked \"DH\"." : "");
}

}  // namespace

TLineup MakePitcherLineup(storage::TPlayerId pitcher, bool usesDH) {
  TLineup lineup;
  lineup.SetSlot(usesDH ? engine::PitchersSlot : engine::BattingSlots, pitcher, storage::TPosition::Pitcher);
  return lineup;
}

bool IsLineupForTeam(const TLineup& lineup, const engine::TLineupCard& card) {
  const int lastSlot = lineup.GetInfo().UsesDH ? engine::PitchersSlot : engine::BattingSlots;
  for (int slot = 1; slot <= lastSlot; ++slot) {
    const storage::TPlayerId player = lineup.GetSlot(slot).Player;
    if (player != storage::TPlayerId::None && card.FindPlayer(player) == engine::NoPlayer) return false;
  }
  return true;
}

RSeriesList LoadSeriesList(const std::vector<std::optional<TLineup>>& entries, const std::vector<TLineup>& saved,
                           const engine::TLineupCard& card) {
  // Without a designated hitter a complete lineup can't play where the rules have one.
  const auto fitsRules = [&card](const TLineup& lineup) {
    const TLineup::RInfo info = lineup.GetInfo();
    return !card.HasDHRule() || info.UsesDH || !info.Complete;
  };
  const auto findSaved = [&saved](const std::optional<TLineup>& entry) -> const TLineup* {
    const auto found = std::ranges::find_if(saved, [&entry](const TLineup& lineup) {
      return entry && storage::CompareNames(lineup.Name, entry->Name) == 0;
    });
    return found == saved.end() ? nullptr : &*found;
  };
  // Nobody can edit a lineup without a name. It follows the changes of the saved ones.
  const auto refresh = [&](const TLineup& unnamed) {
    TLineup lineup = unnamed;
    for (const auto& entry : entries) {
      if (const TLineup* current = findSaved(entry)) lineup.FollowChange(*entry, *current);
    }
    return lineup;
  };
  RSeriesList list;
  for (const auto& entry : entries) {
    const TLineup* current = findSaved(entry);
    const bool isKnown = entry && (current || entry->IsTemporary());
    const std::optional<TLineup> lineup = isKnown ? std::optional(current ? *current : refresh(*entry)) : std::nullopt;
    if (lineup && IsLineupForTeam(*entry, card) && fitsRules(*lineup)) {
      list.Lineups.push_back(*lineup);
    } else {
      list.Removed.push_back(DescribeRemoval(entry, isKnown, card));
    }
  }
  return list;
}

std::string FindSeriesProblem(const engine::RSeriesLineups& lineups, const TLineupCard& card) {
  const auto& [rotation, right, left] = lineups;
  if (rotation.empty()) return "The rotation needs at least one pitcher.";
  for (std::size_t turn = 0; turn < rotation.size(); ++turn) {
    const std::string starter = NameEntry(rotation, turn, RotationCaption, card);
    if (right.empty() && left.empty()) {
      const std::string missing = FindMissing(rotation[turn], std::nullopt, card);
      if (!missing.empty())
        return starter + " needs batters: add a lineup to one of the two other lists.\r\r" + missing;
    }
    for (const auto& [list, caption] : {std::pair(&right, VsRightCaption), std::pair(&left, VsLeftCaption)}) {
      // Both lists take turns, so a starter meets only every so many of the lineups.
      const std::size_t step = std::gcd(rotation.size(), list->size());
      for (std::size_t i = turn % step; i < list->size(); i += step) {
        const std::string missing = FindMissing(rotation[turn], (*list)[i], card);
        if (!missing.empty())
          return starter + " can't play with\r" + NameEntry(*list, i, caption, card) + ".\r\r" + missing;
      }
    }
  }
  return "";
}

}  // namespace dialogs
