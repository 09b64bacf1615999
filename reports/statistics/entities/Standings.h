#pragma once

#include <optional>
#include <string>
#include <vector>

namespace storage {
class TBBComponent;
class TOrganization;
class TTeam;
}  // namespace storage

namespace statistics {

// Where a team stands in one race: within its division, or for its conference's wild card.
struct RRace {
  bool IsLeader = false;     // level with the first on games behind
  int HalfGamesBehind = -1;  // -1: it isn't in this race
  int MagicNumber = -1;      // wins, or losses of the next team, that settle the first place; -1: none
  int Place = 0;             // from 1; teams with the same record share it
  bool IsTied = false;
};

// One row: a conference or a division as the heading of a group, or a team. The organization outlives it.
struct TStanding {
  const storage::TBBComponent* Component = nullptr;
  int Wins = 0, Losses = 0;
  double WinPercentage = 0;
  RRace Division;
  RRace WildCard;

  const storage::TTeam* Team() const;  // none for a heading
  int IndentLevel() const;             // how many headings stand above it
  std::string GetName() const;         // of a team with its city
};

// The standings of an organization. Headings stand above their groups in every order.
class TOrganizationStandings {
public:
  using TRows = std::vector<const TStanding*>;

  // As the teams' records are now, or as they were after a day of the season.
  explicit TOrganizationStandings(const storage::TOrganization& organization, std::optional<int> day = std::nullopt);
  // For lists of teams, which don't fail with a damaged schedule. Magic numbers and wild cards mean nothing here.
  struct RWithoutSchedule {};
  TOrganizationStandings(const storage::TOrganization& organization, RWithoutSchedule);
  TOrganizationStandings(const TOrganizationStandings&) = delete;
  TOrganizationStandings& operator=(const TOrganizationStandings&) = delete;

  const TRows& ByGamesBehind() const { return FByGamesBehind; }
  const TRows& ByWinLossPercent() const { return FByWinLossPercent; }

  // Conferences with the teams that may still get their wild card. A team alone in first place isn't among them.
  const TRows& ByWildcard() const { return FByWildcard; }

  const TStanding* Find(const storage::TBBComponent& component) const;

private:
  void Build(const storage::TOrganization& organization, std::optional<int> day, int gamesPerTeam);

  std::vector<TStanding> FStandings;
  TRows FByGamesBehind, FByWinLossPercent, FByWildcard;
};

}  // namespace statistics
