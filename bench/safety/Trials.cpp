#include "bench/safety/Trials.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <stdexcept>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

// The address sanitizer would hold back as much freed memory as a trial may take altogether.
extern "C" const char* __asan_default_options() {
  return "quarantine_size_mb=32";
}

namespace bench {

namespace {

constexpr int LongestSeconds = 8, MostMegabytes = 256;

double GetProcessorSeconds() {
  return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

}  // namespace

void RunTrials(std::string_view name, int first, int count, const std::function<bool(int)>& trial) {
  struct RProgress {
    int Next, WentThrough;
    double Longest;
  };
  void* shared = mmap(nullptr, sizeof(RProgress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  RProgress& progress = *new (shared) RProgress{first, 0, 0};
  int faults = 0;
  long megabytes = 0;
  while (progress.Next < first + count) {
    std::fflush(stdout);
    if (fork() == 0) {
      for (; progress.Next < first + count; ++progress.Next) {
        const itimerval limit{.it_value = {.tv_sec = LongestSeconds}};
        setitimer(ITIMER_PROF, &limit, nullptr);
        const double start = GetProcessorSeconds();
        progress.WentThrough += trial(progress.Next);
        progress.Longest = std::max(progress.Longest, GetProcessorSeconds() - start);
      }
      _exit(0);
    }
    int status = 0;
    rusage usage{};
    wait3(&status, 0, &usage);
    megabytes = std::max(megabytes, usage.ru_maxrss / 1024);
    if (status == 0) break;
    std::printf("%s: trial %d ended with status %d\n", name.data(), progress.Next++, status);
    ++faults;
  }
  std::printf("%s: %d trials, %d went through, %d faults; at most %.2f s of processor time and %ld MB\n", name.data(),
              count, progress.WentThrough, faults, progress.Longest, megabytes);
  if (faults > 0 || megabytes >= MostMegabytes) throw std::runtime_error("A file has done harm.");
}

}  // namespace bench
