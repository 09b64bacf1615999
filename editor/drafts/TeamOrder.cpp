#include "editor/drafts/TeamOrder.h"

#include <algorithm>

#include "editor/drafts/DraftRules.h"

namespace editor {

// Of two teams that claim one place the second is available.
TTeamOrder::TTeamOrder(TOrganization& organization, TDraftKind kind) : FKind(kind) {
  for (TBBComponent* team : organization.CreateComponentList(TComponentKind::Team)) FTeams.push_back(AsTeam(team));
  FPlaces.resize(std::min<std::size_t>(FTeams.size(), LastDraftPosition));
  for (TTeam* team : FTeams) {
    const auto place = static_cast<std::size_t>(GetDraftPosition(*team, kind) - 1);
    if (place < FPlaces.size() && !FPlaces[place]) FPlaces[place] = team;
  }
}

std::vector<TTeam*> TTeamOrder::GetAvailable() const {
  std::vector<TTeam*> teams = FTeams;
  std::erase_if(teams, [this](const TTeam* team) { return std::ranges::count(FPlaces, team) > 0; });
  return teams;
}

void TTeamOrder::Clear() {
  std::ranges::fill(FPlaces, nullptr);
}

void TTeamOrder::Apply() const {
  for (TTeam* team : FTeams) {
    const auto place = std::ranges::find(FPlaces, team);
    SetDraftPosition(*team, FKind, place == FPlaces.end() ? 0 : static_cast<int>(place - FPlaces.begin()) + 1);
  }
}

}  // namespace editor
