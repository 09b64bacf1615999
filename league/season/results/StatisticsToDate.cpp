#include "league/season/results/StatisticsToDate.h"

#include <algorithm>
#include <limits>

#include "storage/season/OrgStats.h"

namespace season {

namespace {

using storage::tPlayerStatsToDate;

std::uint16_t ToShort(int count) {
  return static_cast<std::uint16_t>(std::clamp<int>(count, 0, std::numeric_limits<std::uint16_t>::max()));
}

void AddBatting(tPlayerStatsToDate& stats, const storage::TBattingCounts& season) {
  using enum storage::TBattingCount;
  stats.AtBats = season[AtBats];
  stats.Singles = ToShort(season[Singles]);
  stats.Doubles = ToShort(season[Doubles]);
  stats.Triples = ToShort(season[Triples]);
  stats.HomeRuns = ToShort(season[HomeRuns]);
  stats.RunsBattedIn = ToShort(season[RunsBattedIn]);
  stats.DoublePlaysHitInto = ToShort(season[DoublePlaysHitInto]);
  stats.HitByPitch = ToShort(season[HitByPitch]);
  stats.StolenBases = ToShort(season[StolenSecond] + season[StolenThird] + season[StolenHome]);
  stats.CaughtStealing = ToShort(season[CaughtAtSecond] + season[CaughtAtThird] + season[CaughtAtHome]);
}

void AddPitching(tPlayerStatsToDate& stats, const storage::TPitchingCounts& season) {
  using enum storage::TPitchingCount;
  stats.OutsPitched = season[OutsPitched];
  stats.EarnedRuns = ToShort(season[EarnedRuns]);
  stats.Wins = ToShort(season[Wins]);
  stats.Losses = ToShort(season[Losses]);
  stats.Saves = ToShort(season[Saves]);
  stats.Holds = ToShort(season[Holds]);
  stats.BlownSaves = ToShort(season[BlownSaves]);
  stats.HomeRunsAllowed = ToShort(season[HomeRuns]);
}

}  // namespace

std::vector<tPlayerStatsToDate> GetStatisticsToDate(const storage::TTeamBoxscore& team,
                                                    const storage::TOrganization& organization) {
  const storage::RStatsRequest request{
      .Batting = true, .Positions = storage::RStatsRequest::AllPositions, .Pitching = storage::TPitchingRole::All};
  std::vector<tPlayerStatsToDate> players;
  for (const auto& player : team.Players) {
    if (!player) continue;
    const storage::TOrgPlayerStats season(player->GetId(), organization, request);
    tPlayerStatsToDate& stats = players.emplace_back(tPlayerStatsToDate{.Player = player->GetId()});
    if (season.Batting) AddBatting(stats, *season.Batting);
    if (season.Fielding) stats.Errors = ToShort((*season.Fielding)[storage::TFieldingCount::Errors]);
    if (season.Pitching) AddPitching(stats, *season.Pitching);
  }
  return players;
}

}  // namespace season
