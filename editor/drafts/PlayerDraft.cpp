#include "editor/drafts/PlayerDraft.h"

#include <algorithm>
#include <ranges>

namespace editor {

TDraftChoices BuildDraftOrder(const TOrganization& organization) {
  const RDraftRules rules = GetDraftRules(organization);
  const std::size_t freePlayers = TTeamsOfPlayers(organization).CollectFreePlayers(organization.GetDataDisk()).size();
  TDraftChoices order;
  const auto hasPick = [&](const TTeam& team, int round) {
    if (rules.Length == TDraftLength::SetRounds) return round <= rules.Rounds;
    if (rules.Length == TDraftLength::RosterLimit) return std::ssize(team.GetRoster()) + round <= rules.RosterLimit;
    return order.size() < freePlayers;
  };
  std::vector<TTeam*> teams = GetDraftTeams(organization, TDraftKind::Player);
  for (int round = RoundsRange.Low; round <= RoundsRange.High; ++round) {
    for (const TTeam* team : teams) {
      if (!hasPick(*team, round)) continue;
      order.push_back({.Team = team->GetId(), .Round = round, .Pick = static_cast<int>(order.size()) + 1});
    }
    if (rules.Type == TDraftType::Serpentine) std::ranges::reverse(teams);
  }
  return order;
}

TPlayerDraft::TPlayerDraft(TOrganization& organization, const RDrafting& drafting)
    : TDraft(organization, TDraftKind::Player, drafting) {
  Advance();
}

TDraftChoices TPlayerDraft::PlayComputersTurn() {
  if (!IsComputersTurn()) return {};
  const tUserGM& manager = *GetProfiles().FindGM(*GetTeam());
  const tDraftChoice pick = MakePick(TakeSuggestion(manager), &manager);
  Enter(pick);
  return {pick};
}

std::optional<int> TPlayerDraft::GetMinutes() const {
  const RDraftRules rules = GetDraftRules(GetOrganization());
  return rules.TimeLimit == TTimeLimit::None ? std::nullopt : std::optional(rules.Minutes);
}

// The default player counts as the person's own pick.
void TPlayerDraft::TimeIsUp() {
  if (GetDraftRules(GetOrganization()).TimeLimit == TTimeLimit::Pass) return Pass();
  const tUserGM* manager = GetProfiles().FindGM(*GetTeam());
  Enter(MakePick(TakeSuggestion(manager ? *manager : GetProfiles().GetGMProfiles().GetAll().front())));
}

void TPlayerDraft::Enter(tDraftChoice pick) {
  tDraftChoice& open = FChoices.at(FindOpenPick(FChoices));
  pick.Pick = open.Pick;
  pick.OriginalTeam = open.OriginalTeam;
  open = std::move(pick);
  Advance();
  Store();
}

void TPlayerDraft::Advance() {
  const std::size_t next = FindOpenPick(FChoices);
  if (next == FChoices.size()) {
    constexpr TDraftEnd ByLength[] = {TDraftEnd::Completed, TDraftEnd::RosterLimit, TDraftEnd::AllDrafted};
    End(ByLength[static_cast<int>(GetDraftRules(GetOrganization()).Length)]);
  } else if (GetPool().empty()) {
    End(TDraftEnd::AllDrafted);
  } else {
    GiveTurn(*GetOrganization().FindTeam(FChoices[next].Team), FChoices[next].Round);
  }
}

}  // namespace editor
