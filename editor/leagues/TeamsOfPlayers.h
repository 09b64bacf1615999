#pragma once

#include <map>
#include <vector>

#include "editor/leagues/Model.h"

namespace editor {

// Who plays for whom in an organization and in its farm or main organization, as the rosters stand now. It answers
// quickly for thousands of players. A roster that can't be read is left out, and noted among the disk's failures.
class TTeamsOfPlayers {
public:
  explicit TTeamsOfPlayers(const TOrganization& organization);

  const std::vector<TTeam*>& GetTeams(const TPlayer& player) const;  // the organization's own first, by id
  std::vector<TTeam*> GetTeamsIn(const TOrganization& organization, const TPlayer& player) const;

  // Those who are on no team of either.
  std::vector<const TPlayer*> CollectFreePlayers(const TDataDisk& disk) const;

private:
  std::map<TPlayerId, std::vector<TTeam*>> FTeams;
};

}  // namespace editor
