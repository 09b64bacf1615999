#include <fcntl.h>
#include <functional>
#include <gmock/gmock.h>
#include <sys/file.h>

#include "platform/Handle.h"
#include "platform/IniFile.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "tests/platform/FailingFiles.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace storage {
namespace {

using TChange = std::function<void(TDataDisk&)>;

TOrganization& GetLeague(const TDataDisk& disk) {
  return *disk.GetOrganizations().front();
}

TTeam& GetTeam(const TDataDisk& disk, int id) {
  return *GetLeague(disk).FindTeam(TComponentId(id));
}

TChange Rename(int team, const char* name) {
  return [=](TDataDisk& disk) { GetTeam(disk, team).SetNames(name, "", ""); };
}

TChange Win(int team) {
  return [=](TDataDisk& disk) { GetTeam(disk, team).SetWinsLosses(1, 0); };
}

TChange Release(int team, int player) {
  return [=](TDataDisk& disk) { GetTeam(disk, team).RemovePlayer(TPlayerId(player)); };
}

TChange ChangeCard(void (*change)(RPlayerRecord&)) {
  return [=](TDataDisk& disk) {
    RPlayerRecord record = disk.GetPlayers()[2]->GetRecord();
    change(record);
    disk.EditPlayer(TPlayerId{3})->SetRecord(record);
  };
}

TChange ChangeSeason(void (*change)(TSeasonStats&)) {
  return [=](TDataDisk& disk) {
    auto season = std::make_shared<TSeasonStats>(*disk.GetPlayers()[2]->GetSeasonStats());
    change(*season);
    disk.EditPlayer(TPlayerId{3})->SetSeasonStats(season);
  };
}

TChange AddStatistics(int visitors, int home) {
  return [=](TDataDisk& disk) {
    AddGame(GetLeague(disk), support::MakeBoxscore(GetTeam(disk, visitors), GetTeam(disk, home)));
  };
}

TChange Tire(int player, std::int16_t games) {
  return [=](TDataDisk& disk) {
    disk.FindOrganization(TOrganizationId{2})
        ->GetSchedule()
        .GetAPMManager()
        ->SaveStatus({.Player = TPlayerId(player), .Kind = TAimRecordKind::Current, .GamesPlayed = games});
  };
}

void AddPlayer(TDataDisk& disk) {
  disk.AddPlayer({}, support::MakeSeason(1));
}
void AddTeam(TDataDisk& disk) {
  GetLeague(disk).AddTeam(nullptr, "Gulls", "Port Ellis");
}
void AddOrganization(TDataDisk& disk) {
  disk.CreateOrganization("Winter League");
}
void RemoveLastTeam(TDataDisk& disk) {
  GetLeague(disk).RemoveComponent(GetTeam(disk, 4));
}
void RemoveOrganization(TDataDisk& disk) {
  disk.RemoveOrganization(GetLeague(disk));
}
void BeginNextDay(TDataDisk& disk) {
  GetLeague(disk).GetSchedule().SetCurrentDay(1);
}
void AddInjury(TDataDisk& disk) {
  AppendInjury(GetLeague(disk), {.Player = TPlayerId{1}});
}
void KeepBoxscore(TDataDisk& disk) {
  SaveStandardBoxscore(GetLeague(disk), GetBoxscoreFileName(TComponentId{1}, 0, 1),
                       support::MakeBoxscore(GetTeam(disk, 1), GetTeam(disk, 2)));
}
void DeleteStatistics(TDataDisk& disk) {
  GetLeague(disk).GetStatistics().DeleteFiles();
  GetLeague(disk).MarkModified();
}

// A league of four teams that have played, and a second organization with injuries.
class TSharedLeague : public support::TTestHome {
public:
  TSharedLeague() {
    const auto disk = Open();
    support::FillWithLeague(*disk, 4, 10);
    AddStatistics(1, 2)(*disk);
    AddStatistics(3, 4)(*disk);
    disk->CreateOrganization("Second").GetSchedule().SetSeasonSettings({.InjuryRules = TInjuryRules::AllInjuries});
    SaveDataDisk(*disk);
  }

  static std::unique_ptr<TDataDisk> Open() { return std::make_unique<TDataDisk>(platform::GetDataFolder(), "Test"); }
};

struct RCase {
  const char* Name;
  TChange First, Second;
};

TEST(TwoPrograms, EndUpAsIfOneHadWaitedForTheOther) {
  const RCase cases[] = {
      {"two teams", Rename(1, "Gulls"), Rename(2, "Terns")},
      {"a team's name and its wins", Rename(1, "Gulls"), Win(1)},
      {"two rosters", Release(1, 10), Release(2, 20)},
      {"a player's name and his speed", ChangeCard([](RPlayerRecord& card) { card.LastName = "Swift"; }),
       ChangeCard([](RPlayerRecord& card) { card.Speed = 17; })},
      {"a player's season and his card", ChangeSeason([](TSeasonStats& season) { season.Pitching.Outs = 7; }),
       ChangeCard([](RPlayerRecord& card) { card.Speed = 17; })},
      {"two figures of a season", ChangeSeason([](TSeasonStats& season) { season.Batting.Hits = 7; }),
       ChangeSeason([](TSeasonStats& season) { season.Batting.AtBats = 70; })},
      {"a new player and an old one", AddPlayer, ChangeCard([](RPlayerRecord& card) { card.Speed = 17; })},
      {"games of different teams", AddStatistics(1, 2), AddStatistics(3, 4)},
      {"two players' fatigue", Tire(1, 5), Tire(2, 5)},
  };
  const auto play = [](const RCase& c, bool atOnce) {
    const TSharedLeague league;
    const auto first = league.Open(), second = league.Open();
    c.First(*first);
    if (!atOnce) SaveDataDisk(*first);
    c.Second(*second);
    SaveDataDisk(*first);
    SaveDataDisk(*second);
    return league.GetContent();
  };
  for (const RCase& c : cases) EXPECT_TRUE(play(c, true) == play(c, false)) << c.Name;
}

TEST(TwoPrograms, AreToldWhatBothHaveChanged) {
  const auto speed = ChangeCard([](RPlayerRecord& card) { card.Speed = 17; });
  const auto hits = ChangeSeason([](TSeasonStats& season) { season.Batting.Hits = 7; });
  const RCase cases[] = {
      {"a roster", Release(1, 9), Release(1, 10)},
      {"a team's wins", Win(1), Win(1)},
      {"a player's speed", speed, speed},
      {"a player's hits", hits, hits},
      {"new players", AddPlayer, AddPlayer},
      {"new teams", AddTeam, AddTeam},
      {"new organizations", AddOrganization, AddOrganization},
      {"the schedule", BeginNextDay, BeginNextDay},
      {"a team's statistics", AddStatistics(1, 2), AddStatistics(2, 3)},
      {"statistics that are gone", DeleteStatistics, AddStatistics(1, 2)},
      {"statistics that have grown", AddStatistics(1, 2), DeleteStatistics},
      {"a player's fatigue", Tire(1, 5), Tire(1, 6)},
      {"the list of injuries", AddInjury, AddInjury},
      {"a boxscore", KeepBoxscore, KeepBoxscore},
      {"a team that is gone", RemoveLastTeam, Rename(4, "Gulls")},
      {"a team that has won meanwhile", Win(4), RemoveLastTeam},
      {"an organization that is gone", RemoveOrganization, Rename(1, "Gulls")},
      {"a disk that is gone", [](TDataDisk& disk) { disk.GetPlayers(); }, AddOrganization},
  };
  for (const RCase& c : cases) {
    SCOPED_TRACE(c.Name);
    const TSharedLeague league;
    const auto first = league.Open(), second = league.Open();
    c.First(*first);
    c.Second(*second);
    first->IsModified() ? SaveDataDisk(*first) : platform::GetDisk().Remove(first->GetFolder());
    const auto saved = league.GetContent();
    EXPECT_THAT([&] { SaveDataDisk(*second); },
                testing::Throws<platform::EFileError>(
                    testing::Property(&platform::EFileError::GetKind, platform::TFileErrorKind::Conflict)));
    EXPECT_TRUE(second->IsModified());
    EXPECT_TRUE(league.GetContent() == saved);
  }
}

TEST(TwoPrograms, GoOnWithTheOthersLineupsAfterAConflict) {
  const TSharedLeague league;
  const auto first = league.Open(), second = league.Open();
  const auto add = [](const TDataDisk& disk, const char* name) {
    ChangeSavedLineups(GetTeam(disk, 1), [&](TLineupCollection& lineups) { lineups.AddSymbol(TLineup(name)); });
  };
  GetTeam(*second, 1).GetLineups();
  add(*first, "Theirs");
  EXPECT_THROW(add(*second, "Mine"), platform::EFileError);
  EXPECT_TRUE(GetTeam(*second, 1).FindLineup("Theirs"));
  EXPECT_FALSE(GetTeam(*second, 1).FindLineup("Mine"));
  add(*second, "Mine");
  EXPECT_EQ(GetTeam(*league.Open(), 1).GetLineups().size(), 3u);
}

TEST(TwoPrograms, NeverReadOrWriteALeagueWithoutTheLock) {
  class TLockedFiles final : public platform::TWatchedFiles {
    void BeforeStep(const TPath& path) override {
      if (!platform::IsWithin(path, FHome / "Data")) return;
      const platform::THandle lock(::open((FHome / "lock").c_str(), O_RDONLY));
      EXPECT_NE(::flock(lock.Get(), LOCK_EX | LOCK_NB), 0) << path;
    }
    const TPath FHome = platform::GetHomeFolder();
  };
  const TSharedLeague league;
  const auto disk = league.Open();
  const TLockedFiles files;
  disk->Close();
  for (const TChange& change : {AddStatistics(1, 2), Tire(1, 5), Release(1, 10), TChange(KeepBoxscore)}) change(*disk);
  SaveDataDisk(*disk);
  platform::ChangeIniFile(league / "Data/Some.ini", [](platform::TIniText& text) { text.Set("A", "B", "C"); });
}

}  // namespace
}  // namespace storage
