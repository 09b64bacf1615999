#include "editor/drafts/DraftRules.h"

#include <algorithm>
#include <stdexcept>

#include "storage/season/Schedule.h"

namespace editor {

namespace {

void BringIntoRange(int& number, RRuleRange range) {
  number = std::clamp(number, range.Low, range.High);
}

// A choice that doesn't exist becomes the first one.
template <class TChoice>
void BringIntoRange(TChoice& choice, TChoice last) {
  if (choice > last) choice = TChoice{};
}

}  // namespace

RDraftRules GetDraftRules(const TOrganization& organization) {
  if (!HasDraftRules(organization)) return {};
  auto rules = storage::ReadRecord<RDraftRules>(organization.GetRecord().DraftRules);
  BringIntoRange(rules.Type, TDraftType::Serpentine);
  BringIntoRange(rules.RosterLimit, RosterLimitRange);
  BringIntoRange(rules.Rounds, RoundsRange);
  BringIntoRange(rules.Length, TDraftLength::AllPlayers);
  if (rules.Pauses != TDraftPauses::None) rules.Pauses = TDraftPauses::BetweenRounds;
  BringIntoRange(rules.TimeLimit, TTimeLimit::Pass);
  BringIntoRange(rules.Minutes, MinutesRange);
  return rules;
}

RWaiverRules GetWaiverRules(const TOrganization& organization) {
  if (!HasWaiverRules(organization)) return {.RosterLimit = GetDraftRules(organization).RosterLimit};
  auto rules = storage::ReadRecord<RWaiverRules>(organization.GetRecord().WaiverRules);
  BringIntoRange(rules.Type, TWaiverType::FromAvailable);
  BringIntoRange(rules.RosterLimit, RosterLimitRange);
  BringIntoRange(rules.Picks, WaiverPicksRange);
  BringIntoRange(rules.Minutes, MinutesRange);
  return rules;
}

void SetDraftRules(TOrganization& organization, const RDraftRules& rules) {
  storage::RComponentRecord record = organization.GetRecord();
  record.HasDraftRules = true;
  storage::WriteRecord(rules, record.DraftRules);
  organization.SetRecord(record);
}

void SetWaiverRules(TOrganization& organization, const RWaiverRules& rules) {
  storage::RComponentRecord record = organization.GetRecord();
  record.HasWaiverRules = true;
  storage::WriteRecord(rules, record.WaiverRules);
  organization.SetRecord(record);
}

void SetSeasonLength(TOrganization& organization, int gamesPerTeam, int roleGames) {
  storage::RSeasonSettings season = organization.GetSchedule().GetSeasonSettings();
  if (season.GamesPerTeam != gamesPerTeam || season.AIMBasedOnGames != roleGames) {
    season.GamesPerTeam = static_cast<std::int16_t>(gamesPerTeam);
    season.AIMBasedOnGames = static_cast<std::int16_t>(roleGames);
    organization.GetSchedule().SetSeasonSettings(season);
  }
  if (std::optional<storage::TRules> rules = organization.GetRules()) {
    rules->GamesPerTeam = season.GamesPerTeam;
    organization.SetRules(rules);
  }
}

int GetDraftPosition(const TTeam& team, TDraftKind kind) {
  return kind == TDraftKind::Waiver ? team.GetRecord().SecondSortKey : team.GetRecord().FirstSortKey;
}

void SetDraftPosition(TTeam& team, TDraftKind kind, int position) {
  if (position < 0 || position > LastDraftPosition) throw std::out_of_range("A draft has at most 255 teams.");
  if (position == GetDraftPosition(team, kind)) return;
  storage::RComponentRecord record = team.GetRecord();
  (kind == TDraftKind::Waiver ? record.SecondSortKey : record.FirstSortKey) = static_cast<std::uint8_t>(position);
  team.SetRecord(record);
}

std::vector<TTeam*> GetDraftTeams(const TOrganization& organization, TDraftKind kind) {
  std::vector<TTeam*> teams;
  for (const auto& team : organization.GetTeams()) {
    if (GetDraftPosition(*team, kind) != 0) teams.push_back(team.get());
  }
  std::ranges::stable_sort(teams, {}, [kind](const TTeam* team) { return GetDraftPosition(*team, kind); });
  return teams;
}

}  // namespace editor
