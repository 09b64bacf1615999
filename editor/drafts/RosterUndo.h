#pragma once

#include <map>
#include <set>
#include <vector>

#include "editor/leagues/Changes.h"
#include "editor/leagues/TeamsOfPlayers.h"

namespace editor {

// Remembers the rosters and lineups of an organization and its farm, to put single players back where they were.
// Changes to the other players meanwhile stay. None of the teams may be deleted while it lasts.
class TRosterUndo {
public:
  explicit TRosterUndo(const TOrganization& organization);  // throws when a roster or a lineup can't be read

  void Note(const TPlayer& player) { FMoved.insert(player.GetId()); }
  void Undo(const TChanges& changes) const;  // those that return get their lineup slots back, where these are empty

private:
  void RestoreSlots(const TChanges& changes, TTeam& team) const;

  const TOrganization& FOrganization;
  TTeamsOfPlayers FFormerTeams;
  std::map<TTeam*, std::vector<storage::TLineup>> FFormerLineups;
  std::set<TPlayerId> FMoved;
};

}  // namespace editor
