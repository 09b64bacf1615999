#include "editor/drafts/RosterUndo.h"

#include <algorithm>

#include "editor/leagues/Rosters.h"

namespace editor {

using storage::TLineup;

TRosterUndo::TRosterUndo(const TOrganization& organization) : FOrganization(organization), FFormerTeams(organization) {
  for (const TOrganization* side : {&organization.GetOrganization(), organization.GetPartner()}) {
    if (!side) continue;
    for (const auto& team : side->GetTeams()) {
      team->GetRoster();
      FFormerLineups[team.get()] = team->GetLineups();
    }
  }
}

// All leave before any returns: a full roster has no room otherwise.
void TRosterUndo::Undo(const TChanges& changes) const {
  const TDataDisk& disk = FOrganization.GetDataDisk();
  const TTeamsOfPlayers teams(FOrganization);
  for (const TPlayerId id : FMoved) {
    const TPlayer& player = *disk.GetPlayerById(id);
    for (TTeam* team : teams.GetTeams(player)) {
      if (!std::ranges::count(FFormerTeams.GetTeams(player), team)) RemoveRosterPlayer(changes, *team, player);
    }
  }
  std::set<TTeam*> formerTeams;
  for (const TPlayerId id : FMoved) {
    const TPlayer& player = *disk.GetPlayerById(id);
    for (TTeam* team : FFormerTeams.GetTeams(player)) {
      AddRosterPlayer(changes, *team, player);
      formerTeams.insert(team);
    }
  }
  for (TTeam* team : formerTeams) RestoreSlots(changes, *team);
}

void TRosterUndo::RestoreSlots(const TChanges& changes, TTeam& team) const {
  for (const TLineup& former : FFormerLineups.at(&team)) {
    if (!team.FindLineup(former.GetName())) continue;
    TLineup& lineup = *team.EditLineups().FindSymbol(former.GetName());
    bool isAsBefore = true;
    for (int slot = 1; slot <= TLineup::SlotCount; ++slot) {
      const auto [player, position] = former.GetSlot(slot);
      const bool hasReturned = FMoved.contains(player) && team.GetRosterIndex(player) && !lineup.FindPlayerSlot(player);
      if (hasReturned && lineup.GetSlot(slot).Player == TPlayerId::None) lineup.SetSlot(slot, player, position);
      isAsBefore = isAsBefore && lineup.GetSlot(slot) == former.GetSlot(slot);
    }
    if (isAsBefore) lineup.SetRunValue(former.GetRunValue());
  }
  changes.NotifyComponentChange(TComponentChange::Lineups, team);
}

}  // namespace editor
