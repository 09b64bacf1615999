#include <benchmark/benchmark.h>

#include <QHeaderView>

#include "desktop/Desktop.h"
#include "tests/editor/app/SampleEditor.h"

// The editor on a full data disk, each step until its windows are painted. Goal: 300 ms; dropping all players, 2 s.
namespace {

using namespace editor;

struct TFullEditor : TSampleEditor {
  TFullEditor() {
    FillDisk(GetStarter());
    storage::SaveDataDisk(GetStarter());
  }

  void OpenTen() {
    OpenAll(GetTeam());
    for (std::size_t team = 1; team <= 6; ++team) Window.OpenTeam(GetTeam(team));
    Paint();
  }

  void Paint() {
    Settle();
    Window.grab();
  }
};

void OpenPlayerList(benchmark::State& state) {
  TFullEditor editor;
  for (auto _ : state) {
    editor.GetStarter().Close();  // its files are read, too
    TPlayerEditWindow& list = editor.Window.OpenPlayerList(editor.GetLeague());
    editor.Paint();
    list.close();
  }
}

void SortByEachTitle(benchmark::State& state) {
  TFullEditor editor;
  QHeaderView& titles = *editor.Window.OpenPlayerList(editor.GetLeague()).findChild<TPaperTable*>()->horizontalHeader();
  double slowest = 0;
  for (auto _ : state) {
    for (const char* view : {"&A. ", "&D. ", "&E. ", "&F. ", "&G. "}) {
      editor.Choose(view);
      for (int column = 0; column < titles.count(); ++column) {
        const std::clock_t start = std::clock();
        emit titles.sectionClicked(column);
        editor.Paint();
        slowest = std::max(slowest, 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
      }
    }
  }
  state.counters["slowest_cpu_ms"] = slowest;
}

void FilterAndClear(benchmark::State& state) {
  TFullEditor editor;
  editor.Window.OpenPlayerList(editor.GetLeague());
  editor.Choose("Filters &On");
  for (auto _ : state) {
    editor.Choose("&Not Equal");
    editor.Paint();
    editor.Choose("Filters &On");
    editor.Choose("Filters &On");
  }
}

void FindPlayer(benchmark::State& state) {
  TFullEditor editor;
  const TDraftCDS& pool = editor.Window.OpenPlayerList(editor.GetLeague()).GetPool();
  for (auto _ : state) benchmark::DoNotOptimize(pool.FindPlayer("Young, Al"));
}

void AcquireWithTenWindows(benchmark::State& state) {
  TFullEditor editor;
  editor.OpenTen();
  auto player = editor.GetStarter().GetPlayers().rbegin();
  for (auto _ : state) {
    TRosterMoves(editor.Window.GetEditing()).Acquire(editor.GetTeam(), **player++);
    editor.Paint();
  }
}

void DropAllWithTenWindows(benchmark::State& state) {
  TFullEditor editor;
  editor.OpenTen();
  TTestUser user;
  for (auto _ : state) {
    TRosterMoves({user, editor.Window.GetChanges()}).UnaffiliateAll(editor.GetLeague());
    editor.Paint();
  }
}

BENCHMARK(OpenPlayerList)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(SortByEachTitle)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(FilterAndClear)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(FindPlayer)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(AcquireWithTenWindows)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK(DropAllWithTenWindows)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace

int main(int argc, char** argv) {
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  benchmark::Initialize(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Editor, argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
