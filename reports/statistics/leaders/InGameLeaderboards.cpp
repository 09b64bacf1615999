#include "reports/statistics/leaders/InGameLeaderboards.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/ReportEntityStatsComponent.h"
#include "reports/statistics/ReportEntityStatsPlayer.h"
#include "reports/statistics/Standings.h"
#include "storage/season/OrgStats.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace statistics {

using enum TStatId;
using storage::TPlayerId;
using storage::TRosterIndex;

namespace {

constexpr TStatId PlayerBoards[] = {
    aidb0HRLong,   aidb0HRCur, aidbAVG,    aidbB2,      aidbB3,      aidbBB,       aidbGIDP, aidbGSHR, aidbH,
    aidbHBP,       aidbSH,     aidbHitCur, aidbHitLong, aidbHR,      aidbIBB,      aidbMHG,  aidbOBP,  aidbOnBLong,
    aidbOnBCur,    aidbPAHR,   aidbPwSp,   aidbR,       aidbRBI,     aidbRCs,      aidbRCt,  aidbSLG,  aidbSO,
    aidbHitHRLong, aidb0HLong, aidb0HCur,  aidf0ECur,   aidf0ELong,  aidfDP,       aidpER9,  aidpG,    aidpIP,
    aidpL,         aidpOBA,    aidpS,      aidpSHOG,    aidpSO,      aidpW,        aidpOP,   aidpWCur, aidpWLong,
    aidpLCur,      aidpLLong,  aidrpER9,   aidruSB,     aidpSHOOCur, aidpSHOOLong,
};

constexpr TStatId TeamBoards[] = {
    aidbAVG, aidbOBP, aidbSLG, aidbSECA, aidruSB, aidbHR,         aidbSH,
    aidbR,   aidbRpG, aidbBB,  aidbGIDP, aidpER9, aidtsrLOBTotal, aidtsrG,
};

constexpr storage::RStatsRequest Everything = {
    .Batting = true,
    .Positions = storage::RStatsRequest::AllPositions,
    .Pitching = storage::TPitchingRole::All,
    .SeparateRelief = true,
    .Streaks = true,
    .Team = true,
};

int GetGames(const storage::TTeam& team) {
  return team.GetRecord().Wins + team.GetRecord().Losses;
}

// How many games the team of each player has played. Who is with a farm counts those of the team that it belongs to.
std::map<TPlayerId, int> GetTeamGames(const storage::TOrganization& organization) {
  std::map<TPlayerId, int> games;
  for (const auto& team : organization.GetTeams()) {
    for (const TPlayerId player : team->GetRoster()) games.emplace(player, GetGames(*team));
  }
  if (!organization.HasFarm()) return games;
  for (const auto& farm : organization.GetPartner()->GetTeams()) {
    const int teamGames = GetGames(farm->IsFarm() ? *farm->GetPartner() : *farm);
    for (const TPlayerId player : farm->GetRoster()) games.emplace(player, teamGames);
  }
  return games;
}

}  // namespace

// All values of one statistic, to tell where one of them stands.
class TInGameLeaderboards::TRanking {
public:
  explicit TRanking(TStatId id) : FHighestFirst(GetStatistic(id).Leader == TLeadingEnd::Highest) {}

  void Add(double value) { FValues.push_back(FHighestFirst ? -value : value); }
  void Sort() { std::sort(FValues.begin(), FValues.end()); }

  // Those on the board's last places are on it together, or none of them.
  RPlace GetPlace(double value, int limit = 10) const {
    const auto [first, last] = std::equal_range(FValues.begin(), FValues.end(), FHighestFirst ? -value : value);
    const auto rank = static_cast<int>(first - FValues.begin()) + 1;
    const bool isShown = last - FValues.begin() <= limit;
    return {isShown ? rank : NotRanked, isShown && last - first > 1, rank == static_cast<int>(FValues.size())};
  }

private:
  bool FHighestFirst;
  std::vector<double> FValues;  // best first; highest ones negated
};

TInGameLeaderboards::TInGameLeaderboards(const storage::TTeam& team, const TOrganizationStandings& standings) {
  const storage::TBBComponent* league = team.GetConference();
  if (!league) league = &team.GetOrganization();
  RankPlayers(team, *league);
  RankTeams(team, *league);
  RankInStandings(team, standings);
}

void TInGameLeaderboards::RankPlayers(const storage::TTeam& team, const storage::TBBComponent& league) {
  const auto teamGames = GetTeamGames(team.GetOrganization());
  std::vector<TRanking> rankings(std::begin(PlayerBoards), std::end(PlayerBoards));
  std::vector<std::vector<std::optional<double>>> own(rankings.size(),
                                                      std::vector<std::optional<double>>(team.GetRoster().size()));
  for (const TStatId id : PlayerBoards) FPlayerBoards.push_back({.Id = id});

  for (const auto& player : team.GetOrganization().GetDataDisk().GetPlayers()) {
    const auto stats = std::make_shared<storage::TOrgPlayerStats>(player->GetId(), league, Everything);
    const TReportEntityStatsPlayer row({.Player = player.get(), .LeagueStats = stats}, {});
    const auto found = teamGames.find(player->GetId());
    const int games = found != teamGames.end() ? found->second : 0;
    const auto index = team.GetRosterIndex(player->GetId());
    for (std::size_t i = 0; i < rankings.size(); ++i) {
      RBoard& board = FPlayerBoards[i];
      ++board.Total;
      if (!row.IsLeaderQualified(board.Id, games)) continue;
      ++board.Eligible;
      const double value = row.GetNumber({TStatSource::sdsQD, board.Id}).Value;
      rankings[i].Add(value);
      if (index) own[i][static_cast<std::size_t>(*index)] = value;
    }
  }

  for (std::size_t i = 0; i < rankings.size(); ++i) {
    rankings[i].Sort();
    for (const auto& value : own[i]) FPlayerBoards[i].Places.push_back(value ? rankings[i].GetPlace(*value) : RPlace());
  }
}

void TInGameLeaderboards::RankTeams(const storage::TTeam& team, const storage::TBBComponent& league) {
  std::vector<std::pair<const storage::TBBComponent*, TReportEntityStatsComponent>> rows;
  for (const storage::TBBComponent* member : league.CreateComponentList(storage::TComponentKind::Team)) {
    auto stats = std::make_shared<storage::TOrgComponentStats>(*member, Everything);
    if (!stats->Team) continue;
    rows.emplace_back(member, TReportEntityStatsComponent({member, std::move(stats)}, TRunsRow::Own, true));
  }
  for (const TStatId id : TeamBoards) {
    TRanking ranking(id);
    std::optional<double> own;
    for (const auto& [member, row] : rows) {
      const double value = row.GetNumber({TStatSource::sdsQD, id}).Value;
      ranking.Add(value);
      if (member == &team) own = value;
    }
    ranking.Sort();
    const auto count = static_cast<int>(rows.size());
    FTeamBoards.push_back({id, count, count, {own ? ranking.GetPlace(*own) : RPlace()}});
  }
}

// Among the teams of its division.
void TInGameLeaderboards::RankInStandings(const storage::TTeam& team, const TOrganizationStandings& standings) {
  constexpr int limit = 99;
  TRanking percentages(aidstnPercent), gamesBehind(aidstnWildcardHalfGamesBehind);
  int teams = 0, wildCardTeams = 0;
  for (const TStanding* row : standings.ByGamesBehind()) {
    if (!row->Team()) continue;
    if (row->Team()->GetConference() == team.GetConference() && row->WildCard.Place > 0) ++wildCardTeams;
    if (!team.GetParent()->Contains(*row->Component)) continue;
    ++teams;
    percentages.Add(row->WinPercentage);
    if (row->WildCard.Place > 0) gamesBehind.Add(row->WildCard.HalfGamesBehind);
  }
  percentages.Sort();
  gamesBehind.Sort();

  const TStanding& own = *standings.Find(team);
  const auto getPlace = [](const RRace& race, int count) {
    return race.Place > 0 ? RPlace{race.Place, race.IsTied, race.Place == count} : RPlace();
  };
  const auto rows = static_cast<int>(standings.ByGamesBehind().size());
  FTeamBoards.push_back({aidstnPercent, 0, 0, {percentages.GetPlace(own.WinPercentage, limit)}});
  FTeamBoards.push_back(
      {aidstnWildcardHalfGamesBehind,
       0,
       0,
       {own.WildCard.Place > 0 ? gamesBehind.GetPlace(own.WildCard.HalfGamesBehind, limit) : RPlace()}});
  FTeamBoards.push_back({aidstnWildcardPlace, teams, rows, {getPlace(own.WildCard, wildCardTeams)}});
  FTeamBoards.push_back({aidstnNumericPlace, teams, rows, {getPlace(own.Division, teams)}});
}

const TInGameLeaderboards::RBoard* TInGameLeaderboards::FindBoard(const TBoards& boards, int category, TStatId id) {
  if (category != 0) return nullptr;
  const auto found = std::find_if(boards.begin(), boards.end(), [&](const RBoard& board) { return board.Id == id; });
  return found != boards.end() ? &*found : nullptr;
}

const TInGameLeaderboards::RBoard& TInGameLeaderboards::GetBoard(const TBoards& boards, int category, TStatId id) {
  const RBoard* board = FindBoard(boards, category, id);
  if (!board)
    throw std::logic_error("IGL Leaderboard for stat[" + std::string(GetStatistic(id).Name) + "] not created.");
  return *board;
}

const TInGameLeaderboards::RPlace& TInGameLeaderboards::GetPlace(const RBoard& board, TRosterIndex player) {
  const auto index = static_cast<std::size_t>(player);
  if (index >= board.Places.size()) {
    throw std::out_of_range("IGL Invalid player index (" + std::to_string(index) + ").");
  }
  return board.Places[index];
}

int TInGameLeaderboards::GetCount(const RBoard& board, TStatId count) {
  switch (count) {
    case aidlbrNumberEligible:
      return board.Eligible;
    case aidlbrNumberIneligible:
      return board.Total - board.Eligible;
    case aidlbrNumberTotal:
      return board.Total;
    default:
      throw std::logic_error("IGL Leaderboard stat[" + std::string(GetStatistic(count).Name) + "] not implemented.");
  }
}

bool TInGameLeaderboards::PlayerHasLeaderEntries(TRosterIndex player) const {
  return std::any_of(FPlayerBoards.begin(), FPlayerBoards.end(),
                     [&](const RBoard& board) { return GetPlace(board, player).Rank != NotRanked; });
}

int TInGameLeaderboards::GetPlayerLeaderRank(TRosterIndex player, int category, TStatId id) const {
  const RBoard* board = FindBoard(FPlayerBoards, category, id);
  return board && static_cast<std::size_t>(player) < board->Places.size() ? GetPlace(*board, player).Rank : NotRanked;
}

bool TInGameLeaderboards::GetPlayerLeaderTied(TRosterIndex player, int category, TStatId id) const {
  return GetPlace(GetBoard(FPlayerBoards, category, id), player).IsTied;
}

int TInGameLeaderboards::GetPlayerLeaderboardCount(int category, TStatId count, TStatId id) const {
  return GetCount(GetBoard(FPlayerBoards, category, id), count);
}

int TInGameLeaderboards::GetTeamLeaderRank(int category, TStatId id) const {
  return GetBoard(FTeamBoards, category, id).Places.front().Rank;
}

bool TInGameLeaderboards::GetTeamLeaderTied(int category, TStatId id) const {
  return GetBoard(FTeamBoards, category, id).Places.front().IsTied;
}

bool TInGameLeaderboards::TeamIsLast(int category, TStatId id) const {
  const RBoard* board = FindBoard(FTeamBoards, category, id);
  return board && board->Places.front().IsLast;
}

int TInGameLeaderboards::GetTeamLeaderboardCount(int category, TStatId count, TStatId id) const {
  return GetCount(GetBoard(FTeamBoards, category, id), count);
}

}  // namespace statistics
