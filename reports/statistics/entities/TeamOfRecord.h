#pragma once

#include <map>

#include "storage/files/Ids.h"

namespace storage {
class TOrganization;
class TTeam;
}  // namespace storage

namespace statistics {

// Where to look for the team of a player who is on no roster of the organization.
enum class TTeamSearch { Nowhere, OnItsFarm, InItsPartner };

// The team whose games decide whether a player qualifies for a leader board. A player of a farm team counts with the
// team that has the farm. The organization outlives it.
class TTeamsOfRecord {
public:
  TTeamsOfRecord(const storage::TOrganization& organization, TTeamSearch search);

  const storage::TTeam* Find(storage::TPlayerId player) const;
  int TeamGames(storage::TPlayerId player) const;  // 0 without a team

private:
  std::map<storage::TPlayerId, const storage::TTeam*> FTeams;
};

}  // namespace statistics
