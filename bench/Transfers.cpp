// Backups and transfer files at their limits. Homes and files are in memory unless a folder is given.
//
//   transfers season FOLDER   a whole season's backup, and its restore into a new home there
//   transfers damage N        N randomly damaged containers, half of them with their checksums put right
//   transfers kills N         N restores that are killed at random moments
//   transfers files FOLDER    leaves one file of each kind there

#include <chrono>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <random>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "platform/DataLock.h"
#include "tests/league/season/LeagueHome.h"
#include "tests/midseason/CheckSeason.h"

namespace {

namespace fs = std::filesystem;
using season::TLeagueHome;
using enum season::TTransferKind;

double Measure(const std::function<void()>& act) {
  const auto start = std::chrono::steady_clock::now();
  act();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void PrintTimes(const char* name, const std::function<void()>& act) {
  const std::clock_t start = std::clock();
  const double seconds = Measure(act);
  std::printf("%s_seconds %.2f (CPU %.2f)\n", name, seconds,
              static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
}

// From day 20, after a restore, to the end.
void TimeSeason(const fs::path& folder) {
  const platform::TTestFolder mail(folder), newHome(folder);
  TLeagueHome home;
  home.SetUpLeaguePlay();
  CreateLeaguePlayOrgDisk(home.GetState(), home.Program->Profile, {"A-League"});
  home.PlayUntil(20);
  fs::path file = home.Write(Backup, mail.GetPath());
  const TLeagueHome::TFiles then = home.GetSeasonFiles();
  home.PlayUntil(25);
  home.Load(Backup, file);
  if (home.GetSeasonFiles() != then) throw std::runtime_error("Day 20 didn't come back.");
  home.PlayUntil(home.GetSchedule().GetSeasonLength());
  std::printf("games %d\n", midseason::CheckSeason(platform::GetDataFolder()).Games);

  PrintTimes("backup", [&] { file = home.Write(Backup, mail.GetPath()); });
  std::printf("entries %zu\nbytes %ju\n", season::tCompressedFile::CreateRead(file, Backup).Entries.size(),
              fs::file_size(file));
  setenv("YOLT_HOME", newHome.GetPath().c_str(), 1);
  fs::create_directories(platform::GetDataFolder());
  midseason::InstallLeagues(INSTALLATION);
  home.Start("Halcyon");
  PrintTimes("restore", [&] { home.Load(Backup, file); });
  std::printf("games_restored %d\n", midseason::CheckSeason(platform::GetDataFolder()).Games);
}

std::vector<fs::path> WriteAllKinds(TLeagueHome& home, const fs::path& folder) {
  home.SetUpLeaguePlay();
  home.PlaySeries(home.GetHomeTeam(0));
  return {home.Write(Backup, folder), home.Write(Commissioner, folder), home.Send(home.GetHomeTeam(0), folder)};
}

void Damage(platform::TBytes& bytes, std::mt19937& random) {
  if (bytes.empty()) return;
  if (random() % 8 == 0) return bytes.resize(random() % bytes.size());
  for (auto count = 1 + random() % 4; count > 0; --count) {
    const std::size_t range = random() % 2 ? bytes.size() : std::min<std::size_t>(bytes.size(), 250);
    bytes[random() % range] = static_cast<std::uint8_t>(random());
  }
}

// A file that is accepted is also used: its games are applied.
void LoadDamagedFiles(int count) {
  const platform::TTestFolder mail("/dev/shm");
  TLeagueHome home;
  home.SetUpLeaguePlay();
  const fs::path start = mail / "start";
  fs::rename(home.Write(Backup, mail.GetPath()), start);
  std::vector<std::pair<season::tCompressedFile, platform::TBytes>> sound;
  for (const fs::path& file : WriteAllKinds(home, mail.GetPath())) {
    sound.emplace_back(season::tCompressedFile::CreateRead(file, season::TTransferKind(sound.size())),
                       platform::GetDisk().Read(file));
  }
  std::mt19937 random(std::random_device{}());
  int taken = 0;
  for (int i = 0, takenBefore = -1; i < count; ++i) {
    if (std::exchange(takenBefore, taken) != taken) {
      fs::remove_all(platform::GetDataFolder() / "Halcyon.WDD");
      home.Load(Backup, start);
    }
    auto [container, bytes] = sound[random() % sound.size()];
    Damage(i % 2 ? bytes : container.Entries[random() % container.Entries.size()].Content, random);
    platform::GetDisk().Write(mail / "damaged", i % 2 ? bytes : EncodeContainer(container));
    try {
      home.Load(container.Kind, mail / "damaged");
      ++taken;
      home.UpdateAll();
    } catch (const std::exception&) {
    }
  }
  std::printf("damaged %d\ntaken %d\n", count, taken);
}

void KillRestores(int count) {
  const platform::TTestFolder mail("/dev/shm");
  TLeagueHome home;
  home.SetUpLeaguePlay();
  std::vector<fs::path> backups;
  std::vector<TLeagueHome::TFiles> days;
  for (const int day : {1, 6}) {
    home.PlayUntil(day);
    backups.push_back(mail / std::to_string(day));
    fs::rename(home.Write(Backup, mail.GetPath()), backups.back());
    days.push_back(home.GetSeasonFiles());
  }
  std::size_t now = 0;
  double seconds = Measure([&] { home.Load(Backup, backups[now]); });
  std::mt19937 random(std::random_device{}());
  int finished = 0;
  for (int i = 0; i < count; ++i) {
    const pid_t child = fork();
    if (child == 0) {
      home.Load(Backup, backups[1 - now]);
      _exit(0);
    }
    std::this_thread::sleep_for(std::chrono::duration<double>(std::uniform_real_distribution(0.0, seconds)(random)));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    const platform::TDataLock recovery;
    const TLeagueHome::TFiles files = home.GetSeasonFiles();
    seconds *= files == days[now] ? 1.05 : 0.85;  // adjusted to the machine, so that some restores get through
    if (files == days[now]) continue;
    if (files != days[now = 1 - now]) throw std::runtime_error("The season is neither old nor new.");
    ++finished;
  }
  std::printf("old %d\nnew %d\n", count - finished, finished);
}

}  // namespace

int main(int count, char** arguments) try {
  const std::string what = count == 3 ? arguments[1] : "";
  if (what == "season") {
    TimeSeason(arguments[2]);
  } else if (what == "damage") {
    LoadDamagedFiles(std::stoi(arguments[2]));
  } else if (what == "kills") {
    KillRestores(std::stoi(arguments[2]));
  } else if (what == "files") {
    TLeagueHome home;
    WriteAllKinds(home, arguments[2]);
  } else {
    throw std::invalid_argument("transfers season FOLDER | damage N | kills N | files FOLDER");
  }
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
