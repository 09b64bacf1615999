#pragma once

#include <vector>

#include "editor/leagues/Model.h"

namespace editor {

// The organizations of its disk that could become its farm.
std::vector<TOrganization*> GetFarmCandidates(const TOrganization& main);
void AffiliateOrganizations(TOrganization& main, TOrganization& farm);

// Which farm team belongs to which main team, while the user sorts that out. Nothing changes before Apply.
class TFarmMatches {
public:
  struct RMatch {
    TTeam* Main;
    TTeam* Farm;  // may be none
  };

  explicit TFarmMatches(const TOrganization& main);  // as it is; it has a farm

  const std::vector<RMatch>& GetMatches() const { return FMatches; }
  std::vector<TTeam*> GetAvailable() const;

  void Match(std::size_t mainTeam, TTeam* farmTeam) { FMatches.at(mainTeam).Farm = farmTeam; }
  void Apply() const;  // pairs that stand already aren't marked as changed

private:
  const TOrganization* FFarm;
  std::vector<RMatch> FMatches;
};

}  // namespace editor
