#include <cstdio>
#include <functional>
#include <set>
#include <sys/wait.h>
#include <unistd.h>

#include "bench/safety/LeagueAtPlay.h"
#include "bench/safety/Ordeals.h"
#include "league/season/results/SeasonReset.h"
#include "storage/disks/InstallDataDisk.h"
#include "storage/teams/Organization.h"
#include "tests/platform/FailingFiles.h"
#include "tests/platform/OrdinaryUser.h"

namespace fs = std::filesystem;

namespace bench {

namespace {

using platform::TFailingFiles;

// What a user does that ends in a save. Nothing is refused while it is prepared.
struct RUsersAction {
  const char* Name;
  void (*Prepare)(TLeagueAtPlay& league);
  void (*Run)(TLeagueAtPlay& league);
};

constexpr RUsersAction UsersActions[] = {
    {"a game",
     [](TLeagueAtPlay& league) {
       league.BeginGame();
       league.PlayGame();
       league.FinishGame();
     },
     [](TLeagueAtPlay& league) { league.Save(); }},
    {"resetting the statistics", [](TLeagueAtPlay& league) { league.GetOrganization(); },
     [](TLeagueAtPlay& league) { season::ResetStatistics(league.GetOrganization()); }},
    {"removing an organization",
     [](TLeagueAtPlay& league) { league.GetDisk().RemoveOrganization(*league.GetDisk().GetOrganizations().back()); },
     [](TLeagueAtPlay& league) { league.Save(); }},
    {"installing a disk", [](TLeagueAtPlay&) {},
     [](TLeagueAtPlay& league) {
       static const auto offer = storage::EvaluateFolder(league.GetSettings(), INSTALLATION "/Season Disks/Halcyon");
       storage::InstallDataDisk(league.GetSettings(), offer);
     }},
    {"a setting", [](TLeagueAtPlay&) {},
     [](TLeagueAtPlay& league) { league.GetSettings().WriteString("BASEBALL", "Field", "FL-DHARB"); }},
};

// Runs `work` in a copy of this process, so that it can be done again from the same state. Returns its exit code.
int RunInCopy(const std::function<int()>& work) {
  std::fflush(stdout);
  const pid_t copy = fork();
  if (copy == 0) {
    try {
      _exit(work());
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s\n", error.what());
      _exit(EXIT_FAILURE);
    }
  }
  int status = 0;
  waitpid(copy, &status, 0);
  Require(WIFEXITED(status) && WEXITSTATUS(status) != EXIT_FAILURE, "A trial has failed.");
  return WEXITSTATUS(status);
}

// One action, tried again and again on the same files.
class TRefusedAction {
public:
  enum TOutcome { NotRefused = 0, Threw = 2, Returned };

  TRefusedAction(const TSeasonHome& home, const RUsersAction& action) : FHome(home), FAction(action) {
    action.Prepare(FLeague);
    RunInCopy([this] { return Run() ? NotRefused : EXIT_FAILURE; });
    FAfter = home.GetContent();
    Require(FAfter != FBefore, "The action changes nothing.");
    home.Restore(FBefore);
  }

  // The files that it changes, and all folders above them.
  std::set<fs::path> GetTouched() const {
    std::set<fs::path> touched;
    for (const auto& [file, content] : FBefore) {
      if (!FAfter.contains(file) || FAfter.at(file) != content) touched.insert(file);
    }
    for (const auto& [file, content] : FAfter) {
      if (!FBefore.contains(file)) touched.insert(file);
    }
    for (const fs::path& file : std::set(touched)) {
      for (fs::path folder = file.parent_path(); !folder.empty(); folder = folder.parent_path()) touched.insert(folder);
    }
    std::erase_if(touched, [this](const fs::path& path) { return !fs::exists(FHome.GetPath() / path); });
    return touched;
  }

  // `refused` runs its argument with an obstacle in the way, and returns whether there was one.
  TOutcome Try(const std::string& what, const std::function<bool(const std::function<void()>&)>& refused) {
    const int outcome = RunInCopy([&] {
      bool hasReturned = false;
      if (!refused([&] { hasReturned = Run(); })) return NotRefused;
      StartProgram();
      Require(FHome.GetContent() == (hasReturned ? FAfter : FBefore), what + ": the files are neither old nor new.");
      if (hasReturned) return Returned;
      Require(Run() && FHome.GetContent() == FAfter, what + ": it doesn't work once the cause is gone.");
      return Threw;
    });
    FHome.Restore(FBefore);
    ++FCounts[outcome];
    return static_cast<TOutcome>(outcome);
  }

  static void StartProgram() {
    storage::TBaseballProfile settings;
    Require(!storage::TDataDiskCollection(settings).GetDataDiskList().at(0)->GetOrganizations().empty(), "No start.");
  }

  void Print(const char* how) {
    std::printf("%s, %s: %d threw, %d returned\n", FAction.Name, how, FCounts[Threw], FCounts[Returned]);
    FCounts.clear();
  }

private:
  bool Run() {
    try {
      FAction.Run(FLeague);
      return true;
    } catch (const platform::EFileError& error) {
      Require(!error.GetFile().empty(), "An error names no file.");
      return false;
    }
  }

  const TSeasonHome& FHome;
  const RUsersAction& FAction;
  const TSeasonHome::TContent FBefore = FHome.GetContent();
  TSeasonHome::TContent FAfter;
  TLeagueAtPlay FLeague;
  std::map<int, int> FCounts;
};

constexpr int GamesBefore = 10;

}  // namespace

void RefuseEachStep() {
  const TSeasonHome home(GamesBefore);
  for (const RUsersAction& action : UsersActions) {
    TRefusedAction trial(home, action);
    for (const auto how : {TFailingFiles::THow::Once, TFailingFiles::THow::FromThenOn}) {
      int step = 1;
      const auto refuse = [&](const auto& run) {
        const TFailingFiles files(step, how);
        run();
        return files.HasFailed();
      };
      while (trial.Try("Step " + std::to_string(step), refuse) != TRefusedAction::NotRefused) ++step;
      trial.Print(how == TFailingFiles::THow::Once ? "each step refused once" : "refused from each step on");
    }
  }
}

void MakeEachFileReadOnly() {
  const TSeasonHome home(GamesBefore);
  const platform::TOrdinaryUser user(home.GetPath());
  for (const RUsersAction& action : UsersActions) {
    TRefusedAction trial(home, action);
    for (const fs::path& path : trial.GetTouched()) {
      trial.Try(path, [&](const auto& run) {
        const platform::TReadOnly readOnly(home.GetPath() / path);
        run();
        TRefusedAction::StartProgram();
        return true;
      });
    }
    trial.Print("each file and folder read-only");
  }
}

void FillTheDisk(const fs::path& folder) {
  const TSeasonHome home(GamesBefore, 200, folder);
  TRefusedAction trial(home, UsersActions[0]);
  std::size_t free = 0;
  const auto fill = [&](const auto& run) {
    platform::GetDisk().Write(folder / "filler", platform::TBytes(fs::space(folder).available - free));
    run();
    TRefusedAction::StartProgram();
    return fs::remove(folder / "filler");
  };
  while (trial.Try(std::to_string(free) + " bytes free", fill) == TRefusedAction::Threw) free += 4096;
  trial.Print(("up to " + std::to_string(free / 1024) + " KB free").c_str());
}

}  // namespace bench
