#include <climits>
#include <cstdio>
#include <string>
#include <vector>

#include "bench/safety/LeagueAtPlay.h"
#include "bench/safety/Ordeals.h"
#include "platform/Installation.h"
#include "tests/midseason/CheckSeason.h"

namespace {

constexpr char Usage[] = R"(ordeal steps                   every step of five saves is refused in turn
ordeal readonly                every file and folder that they touch is read-only in turn
ordeal full FOLDER             a game is saved on that small file system, with more and more room
ordeal kills COUNT             a game's save and its recovery are killed
ordeal two GAMES               two processes play one league
ordeal damage                  each kind of file is damaged, and a further game tried
ordeal rules                   games with managers who want all time and memory
ordeal hostile KIND FIRST COUNT  damaged copies are used: players, league, statistics, boxscores, rules, seasons, or
                               ballparks
ordeal fields [FIRST COUNT]    one field of all records is extreme
For power-cuts.sh, in the home that YOLT_HOME names:
ordeal install | play GAMES | check
)";

void PlayAndConfirm(int games) {
  bench::TLeagueAtPlay league;
  for (; games > 0; --games) {
    league.PlayAndSave(1);
    std::printf("%d\n", league.CountResults());
    std::fflush(stdout);
  }
}

bool Run(const std::vector<std::string>& words) {
  const auto is = [&](const char* name, std::size_t more = 0) { return words.size() == more + 1 && words[0] == name; };
  const auto number = [&](std::size_t at) { return std::stoi(words[at]); };
  if (is("steps")) {
    bench::RefuseEachStep();
  } else if (is("readonly")) {
    bench::MakeEachFileReadOnly();
  } else if (is("full", 1)) {
    bench::FillTheDisk(words[1]);
  } else if (is("kills", 1)) {
    bench::KillSaves(number(1));
  } else if (is("two", 1)) {
    bench::PlayInTwoProcesses(number(1));
  } else if (is("damage")) {
    bench::DamageEachFile();
  } else if (is("rules")) {
    bench::PlayWithHostileRules();
  } else if (is("hostile", 3)) {
    bench::UseDamagedCopies(words[1], number(2), number(3));
  } else if (is("fields") || is("fields", 2)) {
    is("fields") ? bench::UseExtremeFields(0, INT_MAX) : bench::UseExtremeFields(number(1), number(2));
  } else if (is("install")) {
    bench::InstallSeason(INT_MAX);
  } else if (is("play", 1)) {
    PlayAndConfirm(number(1));
  } else if (is("check")) {
    midseason::CheckSeason(platform::GetDataFolder());
    std::printf("%d\n", bench::TLeagueAtPlay().CountResults());
  } else {
    return false;
  }
  return true;
}

}  // namespace

int main(int argc, char** argv) try {
  if (Run({argv + 1, argv + argc})) return 0;
  std::fputs(Usage, stderr);
  return 2;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
