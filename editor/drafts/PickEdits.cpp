#include "editor/drafts/PickEdits.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "editor/leagues/Rosters.h"
#include "editor/leagues/TeamsOfPlayers.h"
#include "platform/Text.h"

namespace editor {

namespace {

struct RRosterMove {
  TTeam* Team;
  const TPlayer* Player;
};

// All or nothing: what can fail is tried first.
void ApplyPicks(const TChanges& changes, TOrganization& organization, const TDraftChoices& picks,
                const std::vector<RRosterMove>& leaving, const std::vector<RRosterMove>& joining) {
  std::map<const TTeam*, int> growth;
  for (const RRosterMove& move : leaving) {
    move.Team->GetLineups();
    --growth[move.Team];
  }
  for (const RRosterMove& move : joining) ++growth[move.Team];
  for (const auto& [team, more] : growth) {
    if (std::ssize(team->GetRoster()) + more > TTeam::RosterLimit) {
      throw std::runtime_error(platform::ToUtf8("The roster of " + GetFullName(*team) + " is full."));
    }
  }
  WriteSavedDraft(organization, TDraftKind::Player, picks);
  for (const RRosterMove& move : leaving) RemoveRosterPlayer(changes, *move.Team, *move.Player);
  for (const RRosterMove& move : joining) AddRosterPlayer(changes, *move.Team, *move.Player);
  changes.NotifyDraftChange(organization, TDraftKind::Player);
}

// The pick's team and player, as long as he plays for it.
std::optional<RRosterMove> FindOnRoster(const TOrganization& organization, const tDraftChoice& pick) {
  TTeam* team = organization.FindTeam(pick.Team);
  const TPlayer* player = organization.GetDataDisk().GetPlayerById(pick.Player);
  if (!player || !HasPlayer(*team, *player)) return std::nullopt;
  return RRosterMove{team, player};
}

bool IsBeforeByName(const TPlayer* a, const TPlayer* b) {
  constexpr auto Format = storage::TNameFormat::LastFirst;
  return storage::CompareNames(a->GetName(Format), b->GetName(Format)) < 0;
}

}  // namespace

TPickTrades::TPickTrades(TOrganization& organization)
    : FOrganization(organization), FSaved(ReadSavedDraft(organization, TDraftKind::Player)), FPicks(FSaved) {}

void TPickTrades::SetOwner(std::size_t pick, TComponentId team) {
  tDraftChoice& choice = FPicks.at(pick);
  if (choice.Team == team) return;
  if (choice.OriginalTeam == TComponentId::None) choice.OriginalTeam = choice.Team;
  choice.Team = team;
}

void TPickTrades::Trade(std::size_t pick, const TTeam& team) {
  SetOwner(pick, team.GetId());
}

void TPickTrades::Void(std::size_t pick) {
  SetOwner(pick, TComponentId::None);
}

void TPickTrades::Apply(const TChanges& changes) const {
  std::vector<RRosterMove> leaving, joining;
  for (std::size_t pick = 0; pick < FPicks.size(); ++pick) {
    TTeam* owner = FOrganization.FindTeam(FPicks[pick].Team);
    if (!owner || owner->GetId() == FSaved[pick].Team) continue;
    if (const auto former = FindOnRoster(FOrganization, FSaved[pick])) {
      leaving.push_back(*former);
      joining.push_back({owner, former->Player});
    }
  }
  ApplyPicks(changes, FOrganization, FPicks, leaving, joining);
}

TPickEdits::TPickEdits(TOrganization& organization)
    : FOrganization(organization),
      FSaved(ReadSavedDraft(organization, TDraftKind::Player)),
      FPicks(FSaved),
      FUndrafted(TTeamsOfPlayers(organization).CollectFreePlayers(organization.GetDataDisk())) {
  std::ranges::stable_sort(FUndrafted, IsBeforeByName);
}

void TPickEdits::Replace(std::size_t pick, const TPlayer& undrafted) {
  tDraftChoice& choice = FPicks.at(pick);
  if (!choice.Made || std::erase(FUndrafted, &undrafted) == 0) return;
  const TPlayer* former = FOrganization.GetDataDisk().GetPlayerById(choice.Player);
  const bool wasGivenHere = choice.Player != FSaved[pick].Player;
  if (former && (wasGivenHere || FindOnRoster(FOrganization, choice))) {
    FUndrafted.insert(std::ranges::upper_bound(FUndrafted, former, IsBeforeByName), former);
  }
  choice.Player = undrafted.GetId();
}

void TPickEdits::Apply(const TChanges& changes) const {
  std::vector<RRosterMove> leaving, joining;
  for (std::size_t pick = 0; pick < FPicks.size(); ++pick) {
    if (!IsChanged(pick)) continue;
    if (const auto former = FindOnRoster(FOrganization, FSaved[pick])) leaving.push_back(*former);
    joining.push_back(
        {FOrganization.FindTeam(FPicks[pick].Team), FOrganization.GetDataDisk().GetPlayerById(FPicks[pick].Player)});
  }
  ApplyPicks(changes, FOrganization, FPicks, leaving, joining);
}

}  // namespace editor
