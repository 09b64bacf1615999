#include <benchmark/benchmark.h>
#include <ctime>

#include "desktop/Desktop.h"
#include "tests/editor/app/SampleDraftNight.h"

// A draft of 400 picks. Goal: 2 s without a window on 5,000 players, and 10 s in windows that answer meanwhile.
namespace {

using namespace editor;

void WithoutWindow(benchmark::State& state) {
  TStarterDisks disks;
  disks.FillDisk(disks.GetStarter());
  const TProfiles profiles(platform::GetDataFolder());
  PrepareWholeDraft(disks.GetLeague(), *profiles.GetGMProfiles().Find(0));
  TChanges changes;
  for (auto _ : state) {
    TPlayerDraft draft(disks.GetLeague(), {changes, profiles});
    PlayComputersTurns(draft);
    state.counters["picks"] = static_cast<double>(FindOpenPick(draft.GetChoices()));
  }
}

void WithReportAndPlayerList(benchmark::State& state) {
  TSampleDraftNight editor;
  TOrganization& league = editor.GetLeague();
  editor.FillDisk(editor.GetStarter(), static_cast<std::size_t>(state.range()));
  PrepareWholeDraft(league, editor.GetDefaultGM());
  editor.Window.OpenPlayerList(league);
  editor.Window.WMDspRptDrafted(league);
  editor.Settle();

  std::clock_t lastAnswer = std::clock(), longestSilence = 0;
  QTimer knocks;
  QObject::connect(&knocks, &QTimer::timeout, [&] {
    longestSilence = std::max(longestSilence, std::clock() - lastAnswer);
    lastAnswer = std::clock();
  });
  knocks.start(1);
  for (auto _ : state) {
    editor.ChooseFor(league, "&Begin Player Draft");
    editor.LetComputersPick(league);
  }
  state.counters["picks"] = static_cast<double>(FindOpenPick(ReadSavedDraft(league, TDraftKind::Player)));
  state.counters["longest_silence_cpu_ms"] = 1000.0 * static_cast<double>(longestSilence) / CLOCKS_PER_SEC;
}

BENCHMARK(WithoutWindow)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(WithReportAndPlayerList)->Arg(992)->Arg(5000)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace

int main(int argc, char** argv) {
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  benchmark::Initialize(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Editor, argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
