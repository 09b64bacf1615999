#include "editor/leagues/TeamsOfPlayers.h"

#include "platform/Files.h"

namespace editor {

TTeamsOfPlayers::TTeamsOfPlayers(const TOrganization& organization) {
  for (const TOrganization* side : {&organization.GetOrganization(), organization.GetPartner()}) {
    if (!side) continue;
    for (const auto& team : side->GetTeams()) {
      try {
        for (const TPlayerId player : team->GetRoster()) FTeams[player].push_back(team.get());
      } catch (const platform::EFileError& error) {
        side->GetDataDisk().GetFailures().Keep(error);
      }
    }
  }
}

const std::vector<TTeam*>& TTeamsOfPlayers::GetTeams(const TPlayer& player) const {
  static const std::vector<TTeam*> NoTeams;
  const auto found = FTeams.find(player.GetId());
  return found == FTeams.end() ? NoTeams : found->second;
}

std::vector<TTeam*> TTeamsOfPlayers::GetTeamsIn(const TOrganization& organization, const TPlayer& player) const {
  std::vector<TTeam*> teams = GetTeams(player);
  std::erase_if(teams, [&](const TTeam* team) { return &team->GetOrganization() != &organization; });
  return teams;
}

std::vector<const TPlayer*> TTeamsOfPlayers::CollectFreePlayers(const TDataDisk& disk) const {
  std::vector<const TPlayer*> players;
  for (const auto& player : disk.GetPlayers()) {
    if (!FTeams.contains(player->GetId())) players.push_back(player.get());
  }
  return players;
}

}  // namespace editor
