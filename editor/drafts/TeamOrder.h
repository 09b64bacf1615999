#pragma once

#include <vector>

#include "editor/leagues/Changes.h"

namespace editor {

// The order of the teams in one kind of draft while the user arranges it. Nothing changes before Apply.
class TTeamOrder {
public:
  TTeamOrder(TOrganization& organization, TDraftKind kind);  // as it is stored

  const std::vector<TTeam*>& GetPlaces() const { return FPlaces; }  // none: that place is empty
  std::vector<TTeam*> GetAvailable() const;                         // the others, in the organization's order

  void Assign(std::size_t place, TTeam* available) { FPlaces.at(place) = available; }  // none empties it
  void Clear();
  void Apply() const;

private:
  TDraftKind FKind;
  std::vector<TTeam*> FTeams, FPlaces;
};

}  // namespace editor
