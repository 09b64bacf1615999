#include "editor/drafts/WaiverDraft.h"

#include <set>

namespace editor {

std::vector<const TPlayer*> GetWaiverList(const TOrganization& organization, const TDraftChoices& waivers) {
  std::set<TPlayerId> cut;
  for (const tDraftChoice& choice : waivers) {
    if (choice.Cut) {
      cut.insert(choice.Player);
    } else {
      cut.erase(choice.Player);
    }
  }
  std::vector<const TPlayer*> players = TTeamsOfPlayers(organization).CollectFreePlayers(organization.GetDataDisk());
  std::erase_if(players, [&cut](const TPlayer* player) { return !cut.contains(player->GetId()); });
  return players;
}

TWaiverDraft::TWaiverDraft(TOrganization& organization, const RDrafting& drafting)
    : TDraft(organization, TDraftKind::Waiver, drafting),
      FRules(GetWaiverRules(organization)),
      FTeams(GetDraftTeams(organization, TDraftKind::Waiver)) {
  Advance();
}

std::vector<const TPlayer*> TWaiverDraft::GetPool() const {
  return FRules.Type == TWaiverType::FromAvailable ? TDraft::GetPool() : GetWaiverList(GetOrganization(), FChoices);
}

bool TWaiverDraft::IsComputersTurn() const {
  return TDraft::IsComputersTurn() && !IsCutOnly() && GetRoom() > 0;
}

TDraftChoices TWaiverDraft::PlayComputersTurn() {
  if (!IsComputersTurn()) return {};
  const tUserGM& manager = *GetProfiles().FindGM(*GetTeam());
  TDraftChoices picks;
  while (GetPicksLeft() > 0 && GetRoom() > 0) {
    const TPlayer* player = TakeSuggestion(manager);
    if (!player) break;
    Enter(picks.emplace_back(MakePick(player, &manager)));
  }
  EndTurn();
  return picks;
}

int TWaiverDraft::GetRoom() const {
  const TTeam& team = *GetTeam();
  const std::size_t players = team.GetRoster().size() + (team.HasFarm() ? team.GetPartner()->GetRoster().size() : 0);
  return FRules.RosterLimit - static_cast<int>(players);
}

void TWaiverDraft::EndTurn() {
  if (GetEnd()) return;
  Advance();
  Store();
}

std::optional<int> TWaiverDraft::GetMinutes() const {
  const RWaiverRules rules = GetWaiverRules(GetOrganization());
  return rules.HasTimeLimit ? std::optional(rules.Minutes) : std::nullopt;
}

void TWaiverDraft::Enter(tDraftChoice pick) {
  pick.Pick = CountPicksOfStage(FChoices, GetRound()) + 1;
  FChoices.push_back(std::move(pick));
  ++FPicksUsed;
  Store();
}

void TWaiverDraft::PlayerWasCut(const TPlayer& player) {
  FChoices.push_back(
      {.Team = GetTeam()->GetId(), .Player = player.GetId(), .Round = GetRound(), .Made = true, .Cut = true});
  Store();
}

void TWaiverDraft::Advance() {
  FPicksUsed = 0;
  if (FNextTeam == FTeams.size()) return End(TDraftEnd::Completed);
  GiveTurn(*FTeams[FNextTeam++], GetStage(FRules.Type));
}

}  // namespace editor
