// bench_starts [ROUNDS] starts each program and an empty Qt window of the same size in turns, and prints how long they
// take until they are painted. It needs a display. The home is new, unless YOLT_HOME names one; the first round doesn't
// count.
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <string>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

#include "platform/Programs.h"
#include "tests/platform/TestFolder.h"

namespace {

struct RTimes {
  std::vector<double> Clock, Processor;  // milliseconds
};

struct RSize {
  int Width = 0, Height = 0;
};

double ToMilliseconds(const timeval& time) {
  return static_cast<double>(time.tv_sec) * 1000 + static_cast<double>(time.tv_usec) / 1000;
}

// Returns the size of the painted window. Only the empty window is given one.
RSize Start(const std::string& file, RTimes& times, std::optional<RSize> wanted = {}) {
  int output[2];
  if (pipe(output) != 0) throw std::runtime_error("There is no pipe.");
  const auto begin = std::chrono::steady_clock::now();
  const pid_t process = fork();
  if (process == 0) {
    dup2(output[1], STDOUT_FILENO);
    wanted ? execl(file.c_str(), file.c_str(), std::to_string(wanted->Width).c_str(),
                   std::to_string(wanted->Height).c_str(), nullptr)
           : execl(file.c_str(), file.c_str(), nullptr);
    _exit(1);
  }
  close(output[1]);
  RSize size;
  std::FILE* said = fdopen(output[0], "r");
  const bool isPainted = std::fscanf(said, "%d %d", &size.Width, &size.Height) == 2;
  const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
  std::fclose(said);
  rusage usage{};
  wait4(process, nullptr, 0, &usage);
  if (!isPainted) throw std::runtime_error(file + " has painted no window.");
  times.Clock.push_back(taken.count());
  times.Processor.push_back(ToMilliseconds(usage.ru_utime) + ToMilliseconds(usage.ru_stime));
  return size;
}

double GetMedian(std::vector<double> times) {
  times.erase(times.begin());
  std::ranges::sort(times);
  return times.at(times.size() / 2);
}

void PrintRatio(const char* what, const std::vector<double>& own, const std::vector<double>& empty) {
  std::printf("   %s %3.0f : %3.0f ms = %.2f", what, GetMedian(own), GetMedian(empty),
              GetMedian(own) / GetMedian(empty));
}

void Compare(const std::string& program, int rounds) {
  RTimes own, empty;
  RSize size;
  for (int round = 0; round <= rounds; ++round) {
    size = Start(INSTALLATION "/" + program, own);
    Start(EMPTY_WINDOW, empty, size);
  }
  std::printf("%-10s %4d x %4d", program.c_str(), size.Width, size.Height);
  PrintRatio("clock", own.Clock, empty.Clock);
  PrintRatio("processor", own.Processor, empty.Processor);
  std::puts("");
}

}  // namespace

int main(int argc, char** argv) try {
  const platform::TTestFolder home;
  setenv("YOLT_HOME", home.GetPath().c_str(), 0);
  setenv("QT_PLUGIN_PATH", PLUGINS, 1);
  setenv("QT_QPA_GENERIC_PLUGINS", "stopwatch", 1);
  for (const auto& program : platform::Programs) Compare(std::string(program.File), argc > 1 ? std::atoi(argv[1]) : 21);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
