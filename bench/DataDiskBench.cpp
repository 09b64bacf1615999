#include <benchmark/benchmark.h>

#include "tests/support/TestLeague.h"

namespace storage {

// Reads a disk with 1,020 players and 30 teams, including rosters and lineups. Goal: 50 ms.
void OpenDataDisk(benchmark::State& state) {
  const support::TTestHome home;
  TDataDisk filled(platform::GetDataFolder(), "Test");
  support::FillWithLeague(filled, 30, 34);
  SaveDataDisk(filled);
  for (auto _ : state) {
    const TDataDisk disk(platform::GetDataFolder(), "Test");
    std::size_t lineups = disk.GetPlayers().size();
    for (const auto& organization : disk.GetOrganizations()) {
      for (const auto& team : organization->GetTeams()) {
        lineups += team->GetRosterPlayers().size() + team->GetLineups().size();
      }
    }
    benchmark::DoNotOptimize(lineups);
  }
}
BENCHMARK(OpenDataDisk)->Unit(benchmark::kMillisecond);

}  // namespace storage
