#include <benchmark/benchmark.h>

#include "editor/lineups/TeamReports.h"
#include "editor/lineups/Voslin.h"
#include "tests/midseason/Season.h"

namespace {

using namespace lineups;

const storage::TTeam& GetTeam() {
  static const midseason::TSeason season(2, storage::TInjuryRules::AllInjuries);
  return static_cast<storage::TTeam&>(
      *season.GetOrganization().CreateComponentList(storage::TComponentKind::Team).front());
}

TLineupSpots GetSpots() {
  const auto usesDH = [](const storage::TLineup& lineup) { return lineup.GetInfo().UsesDH; };
  return {*std::ranges::find_if(GetTeam().GetLineups(), usesDH), GetTeam(), true};
}

void RunValue(benchmark::State& state) {
  const TBatters batters = *GetSpots().GetBatters();
  for (auto _ : state) benchmark::DoNotOptimize(tMarkovCollection(batters).Calculate());
}
BENCHMARK(RunValue)->Unit(benchmark::kMillisecond);

// Without scores all orders are equally good, so none can be skipped.
void BestOrders(benchmark::State& state, bool hasScores) {
  tVoslinCollection optimizer(GetSpots());
  if (hasScores) optimizer.PrepareScores({}, storage::THand::Right);
  for (auto _ : state) state.counters["evaluated"] = optimizer.FindBestOrders()->Evaluated;
}
BENCHMARK_CAPTURE(BestOrders, usual, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BestOrders, worst, false)->Unit(benchmark::kMillisecond);

void ThreeReports(benchmark::State& state) {
  for (auto _ : state) {
    benchmark::DoNotOptimize(TTeamRosterReport(GetTeam()));
    benchmark::DoNotOptimize(TTeamLineupReport(GetTeam()));
    benchmark::DoNotOptimize(TLeagueRosterReport(GetTeam().GetOrganization()));
  }
}
BENCHMARK(ThreeReports)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
