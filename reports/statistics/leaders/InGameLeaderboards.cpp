#include "reports/statistics/leaders/InGameLeaderboards.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/entities/ReportEntityStatsComponent.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "reports/statistics/entities/Standings.h"
#include "reports/statistics/entities/TeamOfRecord.h"
#include "storage/season/OrgStats.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace statistics {

using enum TStatId;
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

constexpr int BoardLength = 10;

std::string GetIdName(TStatId id) {
  return std::string(GetStatistic(id).Name);
}

}  // namespace

// All values of one statistic, to tell where one of them stands.
class TInGameLeaderboards::TRanking {
public:
  explicit TRanking(TStatId id) : FHighestFirst(GetStatistic(id).Leader == TLeadingEnd::Highest) {}

  void Add(double value) { FValues.push_back(GetKey(value)); }
  void Sort() { std::sort(FValues.begin(), FValues.end()); }

  // Those on the board's last places are on it together, or none of them.
  RPlace GetPlace(double value, int limit = BoardLength) const {
    const auto [first, last] = std::equal_range(FValues.begin(), FValues.end(), GetKey(value));
    const auto rank = static_cast<int>(first - FValues.begin()) + 1;
    const bool isShown = last - FValues.begin() <= limit;
    return {isShown ? rank : NotRanked, isShown && last - first > 1, rank == static_cast<int>(FValues.size())};
  }

private:
  double GetKey(double value) const { return DropLastBits(FHighestFirst ? -value : value); }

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
  const TTeamsOfRecord teams(team.GetOrganization(), TTeamSearch::OnItsFarm);
  std::vector<TRanking> rankings(std::begin(PlayerBoards), std::end(PlayerBoards));
  std::vector<std::vector<std::optional<double>>> own(rankings.size(),
                                                      std::vector<std::optional<double>>(team.GetRoster().size()));
  for (const TStatId id : PlayerBoards) FPlayerBoards.push_back({.Id = id});

  for (const auto& player : team.GetOrganization().GetDataDisk().GetPlayers()) {
    const auto stats = std::make_shared<storage::TOrgPlayerStats>(player->GetId(), league, Everything);
    const TReportEntityStatsPlayer row({.Player = player.get(), .LeagueStats = stats}, {});
    const int games = teams.TeamGames(player->GetId());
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

const TInGameLeaderboards::RBoard* TInGameLeaderboards::FindBoard(const TBoards& boards, TStatId id) {
  const auto found = std::find_if(boards.begin(), boards.end(), [&](const RBoard& board) { return board.Id == id; });
  return found != boards.end() ? &*found : nullptr;
}

const TInGameLeaderboards::RPlace& TInGameLeaderboards::GetPlace(const RBoard& board, TRosterIndex player) {
  const auto index = static_cast<std::size_t>(player);
  if (index >= board.Places.size()) {
    throw std::out_of_range("IGL Invalid player index (" + std::to_string(index) + ").");
  }
  return board.Places[index];
}

TInGameLeaderboards::RPlace TInGameLeaderboards::GetTeamPlace(int category, TStatId id) const {
  const RBoard* board = FindBoard(FTeamBoards, id);
  if (!board) throw std::logic_error("IGL No Team Leaderboard was created for \"" + GetIdName(id) + "\".");
  return category == SeasonCategory ? board->Places.front() : RPlace();
}

// `kind` is what the message calls the board's statistic.
int TInGameLeaderboards::GetCount(const RBoard& board, TStatId count, const std::string& kind) {
  switch (count) {
    case aidlbrNumberEligible: return board.Eligible;
    case aidlbrNumberIneligible: return board.Total - board.Eligible;
    case aidlbrNumberTotal: return board.Total;
    default: throw std::logic_error("IGL Leaderboard " + kind + "[" + GetIdName(count) + "] not implemented.");
  }
}

bool TInGameLeaderboards::PlayerHasLeaderEntries(TRosterIndex player) const {
  return std::any_of(FPlayerBoards.begin(), FPlayerBoards.end(),
                     [&](const RBoard& board) { return GetPlace(board, player).Rank != NotRanked; });
}

int TInGameLeaderboards::GetPlayerLeaderRank(TRosterIndex player, int category, TStatId id) const {
  const RBoard* board = category == SeasonCategory ? FindBoard(FPlayerBoards, id) : nullptr;
  return board && static_cast<std::size_t>(player) < board->Places.size() ? GetPlace(*board, player).Rank : NotRanked;
}

bool TInGameLeaderboards::GetPlayerLeaderTied(TRosterIndex player, int category, TStatId id) const {
  const RBoard* board = FindBoard(FPlayerBoards, id);
  if (!board) throw std::logic_error("IGL No player Leaderboard was created for \"" + GetIdName(id) + "\".");
  return GetPlace(*board, player).IsTied && category == SeasonCategory;
}

int TInGameLeaderboards::GetPlayerLeaderboardCount(int category, TStatId count, TStatId id) const {
  if (category != SeasonCategory) throw std::logic_error("IGL Laederboard stat category not implemented.");
  const RBoard* board = FindBoard(FPlayerBoards, id);
  if (!board) throw std::logic_error("IGL Leaderboard for stat[" + GetIdName(id) + "] not created.");
  return GetCount(*board, count, "stat");
}

int TInGameLeaderboards::GetTeamLeaderRank(int category, TStatId id) const {
  return GetTeamPlace(category, id).Rank;
}

bool TInGameLeaderboards::GetTeamLeaderTied(int category, TStatId id) const {
  return GetTeamPlace(category, id).IsTied;
}

bool TInGameLeaderboards::TeamIsLast(int category, TStatId id) const {
  return FindBoard(FTeamBoards, id) && GetTeamPlace(category, id).IsLast;
}

int TInGameLeaderboards::GetTeamLeaderboardCount(int category, TStatId count, TStatId id) const {
  if (category != SeasonCategory) throw std::logic_error("IGL Team Leaderboard stat category not implemented.");
  const RBoard* board = FindBoard(FTeamBoards, id);
  if (!board) throw std::logic_error("IGL Leaderboard for team stat[" + GetIdName(id) + "] not created.");
  return GetCount(*board, count, std::ranges::count(TeamBoards, id) > 0 ? "team stat" : "standings stat");
}

}  // namespace statistics
