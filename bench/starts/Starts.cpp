// bench_starts [ROUNDS] starts an empty Qt window and the six programs in turns, and tells how long each takes until it
// stands painted. It needs a display. The home is new, unless YOLT_HOME names one; the first round doesn't count.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

#include "platform/Programs.h"
#include "tests/platform/TestFolder.h"

namespace {

struct RRunner {
  std::string File;
  std::vector<double> Clock, Processor;  // milliseconds
};

double ToMilliseconds(const timeval& time) {
  return static_cast<double>(time.tv_sec) * 1000 + static_cast<double>(time.tv_usec) / 1000;
}

void Start(RRunner& runner) {
  int output[2];
  if (pipe(output) != 0) throw std::runtime_error("There is no pipe.");
  const auto begin = std::chrono::steady_clock::now();
  const pid_t process = fork();
  if (process == 0) {
    dup2(output[1], STDOUT_FILENO);
    execl(runner.File.c_str(), runner.File.c_str(), nullptr);
    _exit(1);
  }
  close(output[1]);
  char sign = 0;
  const bool isPainted = read(output[0], &sign, 1) == 1 && sign == '!';
  const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
  close(output[0]);
  rusage usage{};
  wait4(process, nullptr, 0, &usage);
  if (!isPainted) throw std::runtime_error(runner.File + " has painted no window.");
  runner.Clock.push_back(taken.count());
  runner.Processor.push_back(ToMilliseconds(usage.ru_utime) + ToMilliseconds(usage.ru_stime));
}

double GetMedian(std::vector<double> times) {
  times.erase(times.begin());
  std::ranges::sort(times);
  return times.at(times.size() / 2);
}

}  // namespace

int main(int argc, char** argv) try {
  const int rounds = argc > 1 ? std::atoi(argv[1]) : 21;
  const platform::TTestFolder home;
  setenv("YOLT_HOME", home.GetPath().c_str(), 0);
  setenv("QT_PLUGIN_PATH", PLUGINS, 1);
  setenv("QT_QPA_GENERIC_PLUGINS", "stopwatch", 1);

  std::vector<RRunner> runners{{EMPTY_WINDOW}};
  for (const auto& program : platform::Programs) runners.push_back({INSTALLATION "/" + std::string(program.File)});
  for (int round = 0; round <= rounds; ++round) std::ranges::for_each(runners, Start);

  std::puts("               clock  times  processor  times");
  for (const RRunner& runner : runners) {
    const double clock = GetMedian(runner.Clock), processor = GetMedian(runner.Processor);
    std::printf("%-12s %4.0f ms  %5.2f    %4.0f ms  %5.2f\n", runner.File.substr(runner.File.rfind('/') + 1).c_str(), clock,
                clock / GetMedian(runners[0].Clock), processor, processor / GetMedian(runners[0].Processor));
  }
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
