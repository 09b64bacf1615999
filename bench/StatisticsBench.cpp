#include <benchmark/benchmark.h>

#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "reports/statistics/entities/Standings.h"
#include "reports/statistics/leaders/InGameLeaderboards.h"
#include "storage/season/Statistics.h"
#include "tests/support/TestLeague.h"

namespace statistics {

namespace {

// 30 teams with 34 players each, all of whom have batted, played in the field and pitched.
struct RLeague {
  RLeague() : Disk(Home.GetPath(), "League") {
    support::FillWithLeague(Disk, 30, 34);
    storage::TStatistics& season = GetOrganization().GetStatistics();
    for (const auto& team : GetOrganization().GetTeams()) {
      team->SetWinsLosses(ToInt(team->GetId()), 40);
      for (const storage::TPlayerId player : team->GetRoster()) {
        const int number = ToInt(player);
        season.Change(storage::RPlayerBatting{player, team->GetId()}, [&](storage::RPlayerBatting& record) {
          record.Counts[storage::TBattingCount::AtBats] = 300;
          record.Counts[storage::TBattingCount::Singles] = number % 97;
          record.Counts[storage::TBattingCount::HomeRuns] = number % 31;
        });
        season.Change(
            storage::RPlayerFielding{player, team->GetId(), storage::TPosition::Catcher},
            [](storage::RPlayerFielding& record) { record.Counts[storage::TFieldingCount::OutsPlayed] = 900; });
        season.Change(storage::RPlayerPitching{player, team->GetId(), storage::TPitchingRole::Relief},
                      [&](storage::RPlayerPitching& record) {
                        record.Counts[storage::TPitchingCount::Games] = 20;
                        record.Counts[storage::TPitchingCount::OutsPitched] = 300;
                        record.Counts[storage::TPitchingCount::EarnedRuns] = number % 61;
                      });
      }
    }
  }

  storage::TOrganization& GetOrganization() const { return *Disk.GetOrganizations().front(); }

  support::TTestHome Home;
  storage::TDataDisk Disk;
};

// What the engine asks of a batter at each plate appearance.
void AskPlateAppearances(benchmark::State& state) {
  const storage::TSeasonStats season = *support::MakeSeason(1);
  const TReportEntityStatsPlayer batter({.SeasonStats = &season}, {});
  for (auto _ : state) {
    benchmark::DoNotOptimize(batter.GetNumber({TStatSource::sdsDD, TStatId::aidbHR}));
    benchmark::DoNotOptimize(batter.GetNumber({TStatSource::sdsDD, TStatId::aidbPA}));
  }
}
BENCHMARK(AskPlateAppearances);

// The leader boards of one team as a game begins. Goal for both teams: 1 s.
void RankLeague(benchmark::State& state) {
  const RLeague league;
  const TOrganizationStandings standings(league.GetOrganization());
  for (auto _ : state) {
    const TInGameLeaderboards boards(*league.GetOrganization().GetTeams().front(), standings);
    benchmark::DoNotOptimize(&boards);
  }
}
BENCHMARK(RankLeague)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace statistics
