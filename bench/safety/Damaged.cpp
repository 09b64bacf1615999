#include <cstdio>
#include <set>

#include "bench/safety/LeagueAtPlay.h"
#include "bench/safety/Ordeals.h"
#include "platform/Installation.h"
#include "tests/midseason/CheckSeason.h"
#include "tests/platform/OrdinaryUser.h"

namespace fs = std::filesystem;

namespace bench {

namespace {

constexpr const char* Harms[] = {"emptied", "cut in half", "noise", "unreadable"};

void DoHarm(const fs::path& file, std::string_view harm) {
  if (harm == "unreadable") return fs::permissions(file, fs::perms::none);
  platform::TBytes bytes = platform::GetDisk().Read(file);
  platform::TRandom random(1);
  if (harm == "noise") std::ranges::generate(bytes, [&] { return static_cast<std::uint8_t>(random.Draw(256)); });
  if (harm != "noise") bytes.resize(harm == "emptied" ? 0 : bytes.size() / 2);
  platform::GetDisk().Write(file, bytes);
}

// One of each kind; of the teams' files those of a team that plays next, and of one that doesn't.
std::vector<std::string> FindKindsOfFiles(const TSeasonHome::TContent& content, int playingTeam, int otherTeam) {
  std::vector<std::string> files;
  bool hasBoxscore = false;
  for (const auto& [file, bytes] : content) {
    const std::string name = fs::path(file).filename();
    if (file.find(".WDD") == file.npos || file.find("ORG00002") != file.npos) continue;
    if (platform::MatchesPattern(name, "T?????G?.???") && std::exchange(hasBoxscore, true)) continue;
    const int team = name.ends_with(".ORG") ? std::atoi(name.c_str() + 1) : 0;
    if (team == 0 || team == playingTeam || team == otherTeam) files.push_back(file);
  }
  return files;
}

// The result of one more game; `saved` counts it if it was saved.
std::string TryFurtherGame(int& saved) {
  TLeagueAtPlay league;
  Require(league.GetDisk().FindOrganization(storage::TOrganizationId{2}), "The other organization isn't listed.");
  try {
    league.BeginGame();
  } catch (const std::runtime_error&) {
    return "no game";
  }
  league.PlayGame();
  const std::size_t messages = league.Notices.size();
  Require(messages <= 1, "A game has shown " + std::to_string(messages) + " messages.");
  std::string outcome = messages > 0 ? "played with a message" : "played";
  league.FinishGame();
  if (league.Notices.size() > messages) outcome += ", waits";
  try {
    league.Save();
    ++saved;
  } catch (const platform::EFileError&) {
    outcome += ", not saved";
  }
  return outcome;
}

}  // namespace

void DamageEachFile() {
  const TSeasonHome home(0);
  TLeagueAtPlay first;
  first.PlayAndSave(83);
  const storage::TSchedule& schedule = first.GetOrganization().GetSchedule();
  const auto next = schedule.CreateGameList(schedule.GetCurrentDay(), {storage::TGameStatus::Ready},
                                            {storage::TGameControl::Manual, storage::TGameControl::Automatic});
  const int day = schedule.GetCurrentDay(), results = first.CountResults();
  const auto sound = home.GetContent();
  const platform::TOrdinaryUser user(home.GetPath());

  for (const std::string& file : FindKindsOfFiles(sound, ToInt(next.at(0).HomeTeam), ToInt(next.at(1).HomeTeam))) {
    std::printf("%-14s", fs::path(file).filename().c_str());
    for (const char* harm : Harms) {
      // Any bytes make a card. They lead to absurd games, with the engine's own errors.
      if (file.ends_with("PLAYERS.DAT") && harm == std::string_view("noise")) continue;
      DoHarm(home / file, harm);
      int saved = results;
      std::printf(" | %s: %s", harm, TryFurtherGame(saved).c_str());
      std::fflush(stdout);

      fs::permissions(home / file, fs::perms::owner_read | fs::perms::owner_write);
      home.Put(file, sound.at(file));
      TLeagueAtPlay league;
      for (; league.GetOrganization().GetSchedule().GetCurrentDay() == day; ++saved) league.PlayAndSave(1);
      Require(league.Notices.empty() && league.CountResults() == saved, "A game is missing.");
      midseason::CheckSeason(platform::GetDataFolder());
      home.Restore(sound);
    }
    std::printf("\n");
  }
}

}  // namespace bench
