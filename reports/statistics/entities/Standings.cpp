#include "reports/statistics/entities/Standings.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "reports/statistics/entities/TeamSeason.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace statistics {

using storage::TComponentKind;

namespace {

// Groups stand in their display order. Two with the same number there are told apart by their ids.
std::pair<int, int> GetGroup(const storage::TBBComponent* group) {
  return group ? std::pair(group->GetSequence(), ToInt(group->GetId())) : std::pair(0, 0);
}

// A heading comes before what stands below it.
auto GetPlaceOfGroup(const TStanding& row) {
  return std::tuple(GetGroup(row.Component->GetConference()), GetGroup(row.Component->GetDivision()),
                    row.Component->GetKind());
}

auto GetPlaceOfConference(const TStanding& row) {
  return std::tuple(GetGroup(row.Component->GetConference()), row.Component->GetKind());
}

auto GetGamesAhead(const TStanding& row) {
  return std::tuple(row.Losses - row.Wins, row.Losses, row.Component->GetId());
}

auto GetPercentage(const TStanding& row) {
  return std::tuple(-row.WinPercentage, -row.Wins, row.Losses, row.Component->GetId());
}

template <class TGroup, class TMerit>
void Sort(std::vector<TStanding*>& rows, TGroup group, TMerit merit) {
  std::sort(rows.begin(), rows.end(), [&](const TStanding* a, const TStanding* b) {
    return std::pair(group(*a), merit(*a)) < std::pair(group(*b), merit(*b));
  });
}

bool HaveSameRecord(const TStanding& a, const TStanding& b) {
  return a.Wins == b.Wins && a.Losses == b.Losses;
}

// The leader's magic number is counted against the next team. Teams that share his record have one, too.
void SetMagicNumbers(std::span<TStanding* const> group, RRace TStanding::*race, int gamesPerTeam) {
  const TStanding& leader = *group.front();
  for (std::size_t i = 1; i < group.size(); ++i) {
    const TStanding& next = *group[i];
    const int number = std::max(0, gamesPerTeam - next.Losses + 1 - leader.Wins);
    if (i == 1) (group.front()->*race).MagicNumber = number;
    if (next.Wins == 0 || !HaveSameRecord(next, leader)) break;
    (group[i]->*race).MagicNumber = number;
  }
}

void RankGroup(std::span<TStanding* const> group, RRace TStanding::*race, int gamesPerTeam) {
  const TStanding& leader = *group.front();
  for (std::size_t i = 0; i < group.size(); ++i) {
    RRace& place = group[i]->*race;
    place.HalfGamesBehind = group[i]->Losses - leader.Losses + leader.Wins - group[i]->Wins;
    place.IsLeader = place.HalfGamesBehind == 0;
    place.Place = static_cast<int>(i) + 1;
    if (i > 0 && HaveSameRecord(*group[i], *group[i - 1])) {
      RRace& previous = group[i - 1]->*race;
      place.Place = previous.Place;
      place.IsTied = previous.IsTied = true;
    }
  }
  if (gamesPerTeam > 0) SetMagicNumbers(group, race, gamesPerTeam);
}

// Ranks each group of teams that stands between two headings.
void ComputeGamesBehind(const std::vector<TStanding*>& rows, RRace TStanding::*race, int gamesPerTeam) {
  const auto isTeam = [](const TStanding* row) { return row->Team() != nullptr; };
  for (auto first = rows.begin();;) {
    first = std::find_if(first, rows.end(), isTeam);
    if (first == rows.end()) return;
    const auto last = std::find_if_not(first, rows.end(), isTeam);
    RankGroup({first, last}, race, gamesPerTeam);
    first = last;
  }
}

bool IsWildcardCandidate(const TStanding& row) {
  if (!row.Team()) return row.Component->GetKind() == TComponentKind::Conference;
  return !row.Division.IsLeader || row.Division.IsTied;
}

// A conference shows its first four, and every other team at most two games behind.
void DropHopeless(std::vector<TStanding*>& rows) {
  constexpr int alwaysShown = 4, mostHalfGames = 4;
  int kept = 0;
  std::erase_if(rows, [&](const TStanding* row) {
    if (!row->Team()) {
      kept = 0;
      return false;
    }
    if (kept >= alwaysShown && row->WildCard.HalfGamesBehind > mostHalfGames) return true;
    ++kept;
    return false;
  });
}

}  // namespace

const storage::TTeam* TStanding::Team() const {
  return Component->GetKind() == TComponentKind::Team ? static_cast<const storage::TTeam*>(Component) : nullptr;
}

int TStanding::IndentLevel() const {
  const bool isConference = Component->GetKind() == TComponentKind::Conference;
  const bool isInDivision = Team() && Component->GetDivision();
  return (!isConference && Component->GetConference() ? 1 : 0) + (isInDivision ? 1 : 0);
}

std::string TStanding::GetName() const {
  return Team() ? Component->GetFullName() : Component->GetName();
}

TOrganizationStandings::TOrganizationStandings(const storage::TOrganization& organization, std::optional<int> day) {
  Build(organization, day, organization.GetSchedule().GetSeasonSettings().GamesPerTeam);
}

TOrganizationStandings::TOrganizationStandings(const storage::TOrganization& organization, RWithoutSchedule) {
  Build(organization, std::nullopt, storage::RSeasonSettings().GamesPerTeam);
}

void TOrganizationStandings::Build(const storage::TOrganization& organization, std::optional<int> day,
                                   int gamesPerTeam) {
  for (const auto& conference : organization.GetConferences()) FStandings.push_back({.Component = conference.get()});
  for (const auto& division : organization.GetDivisions()) FStandings.push_back({.Component = division.get()});
  for (const auto& team : organization.GetTeams()) {
    const auto [wins, losses] = day ? CountRecord(organization.GetSchedule(), team->GetId(), *day)
                                    : RGamePair{team->GetRecord().Wins, team->GetRecord().Losses};
    const double percentage = wins + losses > 0 ? static_cast<double>(wins) / (wins + losses) : 0;
    FStandings.push_back({.Component = team.get(), .Wins = wins, .Losses = losses, .WinPercentage = percentage});
  }

  std::vector<TStanding*> rows;
  for (TStanding& standing : FStandings) rows.push_back(&standing);
  Sort(rows, GetPlaceOfGroup, GetGamesAhead);
  ComputeGamesBehind(rows, &TStanding::Division, gamesPerTeam);
  FByGamesBehind.assign(rows.begin(), rows.end());

  Sort(rows, GetPlaceOfGroup, GetPercentage);
  FByWinLossPercent.assign(rows.begin(), rows.end());

  std::erase_if(rows, [](const TStanding* row) { return !IsWildcardCandidate(*row); });
  Sort(rows, GetPlaceOfConference, GetGamesAhead);
  ComputeGamesBehind(rows, &TStanding::WildCard, gamesPerTeam);
  DropHopeless(rows);
  FByWildcard.assign(rows.begin(), rows.end());
}

const TStanding* TOrganizationStandings::Find(const storage::TBBComponent& component) const {
  const auto found = std::find_if(FStandings.begin(), FStandings.end(),
                                  [&](const TStanding& row) { return row.Component == &component; });
  return found != FStandings.end() ? &*found : nullptr;
}

}  // namespace statistics
