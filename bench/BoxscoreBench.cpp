#include <benchmark/benchmark.h>

#include "desktop/Desktop.h"
#include "game/reports/ui/GameReportWindows.h"
#include "tests/midseason/Season.h"

namespace {

// The boxscore window is rebuilt after every batter, with the season records of everybody who plays. Goal: 50 ms.
void RebuildBoxscore(benchmark::State& state) {
  midseason::TSeason season(60);
  season.PlayOn(70);
  reports::TReportPrinter printer;
  game::TDisplayReportBoxscoreForm form(season.GetGame(), printer);
  form.show();
  for (auto _ : state) {
    form.RecreateReport();
    form.grab();  // paints it
  }
}
BENCHMARK(RebuildBoxscore)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int argc, char** argv) {
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  benchmark::Initialize(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Game, argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
