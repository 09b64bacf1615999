#pragma once

#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "reports/statistics/StatId.h"
#include "storage/files/Ids.h"

namespace storage {
class TBBComponent;
class TTeam;
}  // namespace storage

namespace statistics {

class TOrganizationStandings;

// Where a team and its players stand among the leaders of their league as a game begins. A board shows ten; of those
// who are level on its last places it shows all or none.
class TInGameLeaderboards {
public:
  static constexpr int NotRanked = std::numeric_limits<int>::max();
  static constexpr int SeasonCategory = 0;  // the only category that has boards

  TInGameLeaderboards(const storage::TTeam& team, const TOrganizationStandings& standings);

  // A statistic without a board throws, except in GetPlayerLeaderRank and TeamIsLast.
  bool PlayerHasLeaderEntries(storage::TRosterIndex player) const;
  int GetPlayerLeaderRank(storage::TRosterIndex player, int category, TStatId id) const;
  bool GetPlayerLeaderTied(storage::TRosterIndex player, int category, TStatId id) const;
  int GetPlayerLeaderboardCount(int category, TStatId count, TStatId id) const;

  int GetTeamLeaderRank(int category, TStatId id) const;
  bool GetTeamLeaderTied(int category, TStatId id) const;
  bool TeamIsLast(int category, TStatId id) const;  // alone; false without a board
  int GetTeamLeaderboardCount(int category, TStatId count, TStatId id) const;

private:
  struct RPlace {
    int Rank = NotRanked;
    bool IsTied = false;
    bool IsLast = false;
  };
  struct RBoard {
    TStatId Id;
    int Eligible = 0, Total = 0;
    std::vector<RPlace> Places;  // of the team's players by roster index, or of the team
  };
  class TRanking;
  using TBoards = std::vector<RBoard>;

  void RankPlayers(const storage::TTeam& team, const storage::TBBComponent& league);
  void RankTeams(const storage::TTeam& team, const storage::TBBComponent& league);
  void RankInStandings(const storage::TTeam& team, const TOrganizationStandings& standings);

  static const RBoard* FindBoard(const TBoards& boards, TStatId id);
  static const RPlace& GetPlace(const RBoard& board, storage::TRosterIndex player);
  RPlace GetTeamPlace(int category, TStatId id) const;
  static int GetCount(const RBoard& board, TStatId count, const std::string& kind);

  TBoards FPlayerBoards, FTeamBoards;
};

}  // namespace statistics
