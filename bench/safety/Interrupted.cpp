#include <chrono>
#include <cstdio>
#include <functional>
#include <random>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include "bench/safety/LeagueAtPlay.h"
#include "bench/safety/Ordeals.h"
#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "tests/midseason/CheckSeason.h"

namespace bench {

namespace {

using TMicroseconds = std::chrono::microseconds;

// Does `work` in a copy of this process, which ends by a signal after that time. True: it came that far.
bool IsKilledIn(TMicroseconds time, const std::function<void()>& work) {
  const pid_t copy = fork();
  if (copy == 0) {
    const itimerval timer{.it_value = {.tv_sec = time.count() / 1'000'000, .tv_usec = time.count() % 1'000'000}};
    setitimer(ITIMER_REAL, &timer, nullptr);
    work();
    _exit(0);
  }
  int status = 0;
  waitpid(copy, &status, 0);
  Require(status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == SIGALRM), "A save has crashed.");
  return status != 0;
}

// Random moments of a piece of work whose length isn't known, and changes with the machine's load.
class TMoments {
public:
  bool Kill(const std::function<void()>& work) {
    const double moment = std::uniform_real_distribution(1.0, FLatest)(FRandom);
    const bool isKilled = IsKilledIn(TMicroseconds(static_cast<long>(moment)), work);
    FLatest = std::max(2.0, FLatest * (isKilled ? 1.01 : 0.95));
    return isKilled;
  }

private:
  std::mt19937 FRandom{1};
  double FLatest = 5000;
};

// Writes a byte for each game that it has saved, and another for each conflict.
[[noreturn]] void PlayBeside(std::uint32_t seed, int games, int output) {
  TLeagueAtPlay league(seed);
  while (league.CountResults() < games) {
    char event = 'S';
    try {
      league.PlayAndSave(1);
    } catch (const platform::EFileError& error) {
      Require(error.GetKind() == platform::TFileErrorKind::Conflict, error.what());
      league.ReadAnew();
      event = 'C';
    }
    Require(write(output, &event, 1) == 1, "Nobody listens.");
  }
  _exit(0);
}

}  // namespace

void KillSaves(int kills) {
  const TSeasonHome home(10);
  const auto before = home.GetContent();
  TLeagueAtPlay league;
  league.BeginGame();
  league.PlayGame();
  league.FinishGame();
  const auto save = [&league] { league.Save(); };
  const auto recover = [] { const platform::TDataLock lock; };
  IsKilledIn(std::chrono::hours(1), save);
  const auto after = home.GetContent();

  TMoments ofSave, ofRecovery;
  int saves = 0, recoveries = 0, olds = 0;
  while (saves + recoveries < kills) {
    home.Restore(before);
    if (!ofSave.Kill(save)) continue;
    ++saves;
    if (!platform::FindFiles(platform::GetDataFolder(), "~save*").empty()) recoveries += ofRecovery.Kill(recover);
    recover();
    const auto found = home.GetContent();
    Require(found == before || found == after, "The files are neither old nor new.");
    olds += found == before;
  }
  std::printf("%d saves and %d recoveries killed: %d all old, %d all new\n", saves, recoveries, olds, saves - olds);
}

void PlayInTwoProcesses(int games) {
  const TSeasonHome home(0);
  int events[2];
  Require(pipe(events) == 0, "No pipe.");
  for (const std::uint32_t seed : {1, 2}) {
    if (fork() == 0) PlayBeside(seed, games, events[1]);
  }
  close(events[1]);
  std::map<char, int> counts;
  for (char event = 0; read(events[0], &event, 1) == 1;) ++counts[event];
  for (int status = 0; wait(&status) > 0;) Require(status == 0, "A process has failed.");
  const midseason::RSeasonCount season = midseason::CheckSeason(platform::GetDataFolder());
  std::printf("%d saved, %d conflicts; the season has %d games\n", counts['S'], counts['C'], season.Games);
  Require(counts['S'] == games && TLeagueAtPlay().CountResults() == games, "A game is lost.");
}

}  // namespace bench
