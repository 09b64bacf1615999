#include <benchmark/benchmark.h>

#include <QPushButton>

#include "desktop/Desktop.h"
#include "league/app/MorvikForm.h"
#include "tests/league/app/SampleLeague.h"

namespace {

void Press(QWidget& window, const QString& caption) {
  for (QPushButton* button : window.findChildren<QPushButton*>()) {
    if (button->text() == caption) button->click();
  }
  QApplication::processEvents();  // paints the calendar, and asks the commands
}

// A hundred times ">Day" in the detail view, after that many days of play. Goal: 2 s.
void HundredDaysOn(benchmark::State& state) {
  league::TSampleLeague sample(static_cast<int>(state.range(0)));
  sample.Program->Options.DetailView = true;
  league::TMorvikForm window(*sample.Program);
  window.resize(1280, 800);
  window.show();
  for (auto _ : state) {
    window.findChild<league::TCalendarView*>()->Invalidate();
    Press(window, "Begin<");
    for (int day = 0; day < 100; ++day) Press(window, ">Day");
  }
}
BENCHMARK(HundredDaysOn)->Arg(0)->Arg(180)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int argc, char** argv) {
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  benchmark::Initialize(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::League, argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
