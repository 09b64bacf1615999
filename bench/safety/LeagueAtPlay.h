#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/managers/ManagerDriver.h"
#include "engine/plays/Executor.h"
#include "league/season/results/GameResults.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/PlayByPlay.h"
#include "storage/disks/DataDisks.h"
#include "storage/season/Boxscore.h"
#include "tests/platform/TestFolder.h"

namespace bench {

void Require(bool holds, const std::string& what);

// The home's first league, played as league program and game program do it together, with the announcer.
class TLeagueAtPlay final : private platform::TNotices, private engine::TGameObserver {
public:
  explicit TLeagueAtPlay(std::uint32_t seed = 1);

  void ReadAnew();  // as a program that starts
  void Seed(std::uint32_t seed) { FRandom = FWordRandom = platform::TRandom(seed); }
  storage::TBaseballProfile& GetSettings() { return FSettings; }
  storage::TDataDiskCollection& GetDisks() { return *FDisks; }
  storage::TDataDisk& GetDisk();
  storage::TOrganization& GetOrganization();
  season::TGameResults GetResults();
  int CountResults();

  void BeginGame(const engine::RPark& park = {});  // the next of the day; throws when it can't
  void PlayGame();
  void MakeGameReports();
  void MakeSeasonReports();
  void FinishGame();  // and the day with its last game
  void Save();
  void PlayAndSave(int games);

  std::vector<std::string> Notices;

private:
  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override { Notices.emplace_back(text); }
  bool Ask(std::string_view, std::string_view) override { return true; }
  void Handle(const engine::RGameEvent& event) override { FAnnouncer->Handle(event); }

  storage::TBaseballProfile FSettings;
  engine::TTables FTables;
  playbyplay::TAnnouncerSymbols FSymbols;
  platform::TRandom FRandom, FWordRandom;
  std::optional<storage::TDataDiskCollection> FDisks;
  std::optional<engine::TBaseballEngineExecutor> FGame;
  std::optional<playbyplay::TPlayByPlay> FAnnouncer;
  storage::TGameListElement FScheduled;
};

// The starter league goes into the home that YOLT_HOME names, with injuries and a season of that many days.
void InstallSeason(int days);

// A separate home, with a league that has played that many games.
class TSeasonHome : public platform::TTestFolder {
public:
  using TContent = std::map<std::string, std::string>;

  explicit TSeasonHome(int games, int days = 200, const std::filesystem::path& parent = "/dev/shm");

  void Restore(const TContent& content) const;  // every file is as it was, and there is no other
};

}  // namespace bench
