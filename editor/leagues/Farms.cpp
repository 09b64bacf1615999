#include "editor/leagues/Farms.h"

#include <algorithm>

namespace editor {

using storage::TAffiliation;

namespace {

void SetFarmLink(TTeam& team, TAffiliation kind, const TTeam* partner) {
  if (!partner) kind = TAffiliation::None;
  const auto id = static_cast<std::uint16_t>(partner ? ToInt(partner->GetId()) : 0);
  const storage::RComponentRecord& record = team.GetRecord();
  if (record.Affiliation != kind || (partner && record.Partner != id)) team.SetAffiliation(kind, id);
}

}  // namespace

std::vector<TOrganization*> GetFarmCandidates(const TOrganization& main) {
  std::vector<TOrganization*> candidates;
  for (const auto& other : main.GetDataDisk().GetOrganizations()) {
    if (other.get() != &main && !IsProtected(*other) && !other->GetPartner()) candidates.push_back(other.get());
  }
  return candidates;
}

void AffiliateOrganizations(TOrganization& main, TOrganization& farm) {
  main.ClearAffiliation();  // links that their teams have left from an earlier one would come alive
  farm.ClearAffiliation();
  main.SetAffiliation(TAffiliation::HasFarm, static_cast<std::uint16_t>(ToInt(farm.GetOrganizationId())));
  farm.SetAffiliation(TAffiliation::IsFarm, static_cast<std::uint16_t>(ToInt(main.GetOrganizationId())));
}

TFarmMatches::TFarmMatches(const TOrganization& main) : FFarm(main.GetPartner()) {
  for (const auto& team : main.GetTeams()) {
    FMatches.push_back({team.get(), team->HasFarm() ? team->GetPartner() : nullptr});
  }
}

std::vector<TTeam*> TFarmMatches::GetAvailable() const {
  std::vector<TTeam*> teams;
  for (const auto& team : FFarm->GetTeams()) {
    if (!std::ranges::count(FMatches, team.get(), &RMatch::Farm)) teams.push_back(team.get());
  }
  return teams;
}

void TFarmMatches::Apply() const {
  for (TTeam* team : GetAvailable()) SetFarmLink(*team, TAffiliation::None, nullptr);
  for (const auto& [main, farm] : FMatches) {
    SetFarmLink(*main, TAffiliation::HasFarm, farm);
    if (farm) SetFarmLink(*farm, TAffiliation::IsFarm, main);
  }
}

}  // namespace editor
