#include "reports/statistics/entities/TeamOfRecord.h"

#include "platform/Files.h"
#include "storage/teams/Organization.h"

namespace statistics {

TTeamsOfRecord::TTeamsOfRecord(const storage::TOrganization& organization, TTeamSearch search) {
  for (const auto& team : organization.GetTeams()) {
    for (const storage::TPlayerId player : team->GetRoster()) FTeams.emplace(player, team.get());
  }
  try {
    const bool looks =
        search == TTeamSearch::InItsPartner || (search == TTeamSearch::OnItsFarm && organization.HasFarm());
    if (!looks || !organization.GetPartner()) return;
    for (const auto& team : organization.GetPartner()->GetTeams()) {
      for (const storage::TPlayerId player : team->GetRoster()) {
        FTeams.emplace(player, team->IsFarm() ? team->GetPartner() : team.get());
      }
    }
  } catch (const platform::EFileError&) {
    // A damaged partner takes down nothing but itself: the players who weren't found have no team.
  }
}

const storage::TTeam* TTeamsOfRecord::Find(storage::TPlayerId player) const {
  const auto found = FTeams.find(player);
  return found != FTeams.end() ? found->second : nullptr;
}

int TTeamsOfRecord::TeamGames(storage::TPlayerId player) const {
  const storage::TTeam* team = Find(player);
  return team ? team->GetRecord().Wins + team->GetRecord().Losses : 0;
}

}  // namespace statistics
