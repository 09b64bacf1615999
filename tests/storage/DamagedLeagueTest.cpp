#include <gmock/gmock.h>

#include "storage/disks/CopyOrganization.h"
#include "storage/disks/DataDisks.h"
#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "tests/platform/OrdinaryUser.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace fs = std::filesystem;

namespace storage {
namespace {

using platform::EFileError;
using platform::TBytes;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

constexpr TOrganizationId Major{1}, Farm{2};
constexpr TComponentId First{1}, Second{2};

// A league of two teams that have played once, and its farm.
class DamagedLeague : public testing::Test {
protected:
  DamagedLeague() {
    support::FillWithLeague(FDisk, 2, 10);
    GetLeague().GetSchedule().AddScheduledGame(0, First, TGameKind::Day, Second);
    GetLeague().GetSchedule().EditTeamSchedule(Second).Rotation = {*GetTeam(Second).FindLineup("Usual")};
    AddGame(GetLeague(), support::MakeBoxscore(GetTeam(First), GetTeam(Second)));
    CopyOrganization(GetLeague(), FDisk, {.Name = "Farm", .AsFarm = true});
    SaveDataDisk(FDisk);
  }

  TOrganization& GetLeague() { return *FDisk.FindOrganization(Major); }
  TTeam& GetTeam(TComponentId id) { return *GetLeague().FindTeam(id); }

  // The disk reads its files again afterwards. Returns the file as it was.
  TBytes Change(const std::string& file, const std::function<void(TBytes&)>& change) {
    const TBytes sound = platform::GetDisk().Read(FDisk.GetFolder() / file);
    TBytes bytes = sound;
    change(bytes);
    platform::GetDisk().Write(FDisk.GetFolder() / file, bytes);
    FDisk.Close();
    return sound;
  }
  TBytes Cut(const std::string& file, std::size_t length) {
    return Change(file, [=](TBytes& bytes) { bytes.resize(length); });
  }
  void PutBack(const std::string& file, const TBytes& sound) {
    Change(file, [&](TBytes& bytes) { bytes = sound; });
  }

  support::TTestHome FHome;
  TDataDisk FDisk{platform::GetDataFolder(), "Test"};
};

TEST_F(DamagedLeague, IsNeverTakenForAShorterOne) {
  const auto readAll = [this] {
    FDisk.GetPlayers();
    FDisk.CheckOrganization(Major);
    GetLeague().GetSchedule();
    GetLeague().GetStatistics().Open();
  };
  constexpr std::size_t idOfLastTeam = 6 * RComponentRecord::Size, kindOfLastTeam = idOfLastTeam + 73;
  const struct {
    std::string File;
    void (*Damage)(TBytes&);
  } cases[] = {
      {"ORG00001/ORG.DAT", [](TBytes& bytes) { bytes.resize(bytes.size() - 100); }},
      {"ORG00001/ORG.DAT", [](TBytes& bytes) { bytes.resize(RComponentRecord::Size); }},
      {"ORG00001/ORG.DAT", [](TBytes& bytes) { bytes.at(kindOfLastTeam) = 9; }},
      {"ORG00001/ORG.DAT", [](TBytes& bytes) { bytes.at(RComponentRecord::Size + 73) = 127; }},
      {"ORG00001/ORG.DAT", [](TBytes& bytes) { bytes.at(idOfLastTeam) = 99; }},
      {"ORG00001/PlyrOff.DAT", [](TBytes& bytes) { bytes.resize(5 * RPlayerBatting::Size); }},
      {"NSTAT.DAT", [](TBytes& bytes) { bytes.clear(); }},
      {"PSTAT.DAT", [](TBytes& bytes) { bytes.resize(RPitchingRecord::Size); }},
      {"PLAYERS.DAT", [](TBytes& bytes) { bytes.resize(10 * RPlayerRecord::Size); }},
  };
  for (const auto& c : cases) {
    const TBytes sound = Change(c.File, c.Damage);
    EXPECT_THAT(readAll, ThrowsMessage<EFileError>(HasSubstr(c.File)));
    PutBack(c.File, sound);
  }

  // Harmless: the rest of a record that no index names, and whatever becomes of an index.
  Change("ORG00001/ORG.DAT", [](TBytes& bytes) { bytes.resize(bytes.size() + 3); });
  constexpr std::size_t firstNumber = 2 * (6 + 50 * 10) + 6;
  Change("ORG00001/ORG.I00", [](TBytes& bytes) { bytes.at(firstNumber) = 99; });
  Cut("ORG00001/PlyrOff.I00", 100);
  EXPECT_NO_THROW(readAll());
}

TEST_F(DamagedLeague, ThatRefusedASaveGetsItsChangesWithTheNext) {
  GetTeam(First).SetNames("Gulls", "", "");
  GetTeam(First).RemovePlayer(TPlayerId{10});
  GetLeague().GetSchedule().SetCurrentDay(1);
  AddGame(GetLeague(), support::MakeBoxscore(GetTeam(First), GetTeam(Second)));
  const platform::TOrdinaryUser user(FHome.GetPath());
  {
    const platform::TReadOnly folder(GetLeague().GetFolder());
    EXPECT_THROW(SaveDataDisk(FDisk), EFileError);
  }
  SaveDataDisk(FDisk);
  FDisk.Close();
  EXPECT_EQ(GetTeam(First).GetName(), "Gulls");
  EXPECT_EQ(GetTeam(First).GetRoster().size(), 9u);
  EXPECT_EQ(GetLeague().GetSchedule().GetCurrentDay(), 1);
  EXPECT_EQ(GetLeague().GetStatistics().Get<RTeamBatting>().GetRecord(1).Counts[TTeamCount::Games], 2);
}

TEST_F(DamagedLeague, LeavesTheOtherOrganizationsAndKeepsItsNumber) {
  const TBytes sound = Cut("ORG00002/ORG.DAT", 2);
  EXPECT_EQ(FDisk.GetOrganizations().size(), 1u);
  EXPECT_THAT(FDisk.GetFailures().TakeUntold(), ElementsAre(HasSubstr("ORG00002/ORG.DAT")));
  EXPECT_THROW(FDisk.CheckOrganization(Farm), EFileError);
  GetTeam(First).SetNames("Gulls", "", "");
  EXPECT_EQ(FDisk.CreateOrganization("Third").GetOrganizationId(), TOrganizationId{3});
  SaveDataDisk(FDisk);
  FDisk.Close();
  FDisk.GetOrganizations();
  EXPECT_THAT(FDisk.GetFailures().TakeUntold(), IsEmpty());

  PutBack("ORG00002/ORG.DAT", sound);
  EXPECT_TRUE(GetTeam(First).HasFarm());
}

TEST_F(DamagedLeague, LeavesTheOtherTeams) {
  Cut("ORG00001/T00002LU.ORG", 5);
  Cut("ORG00001/T00002RS.ORG", 5);
  EXPECT_THAT(GetLeague().GetTeamsOfPlayer(TPlayerId{1}), ElementsAre(&GetTeam(First)));
  EXPECT_TRUE(GetLeague().GetSchedule().GetTeamScheduleById(Second)->Rotation.at(0));
  EXPECT_THAT(FDisk.GetFailures().TakeUntold(), ElementsAre(HasSubstr("T00002RS"), HasSubstr("T00002LU")));
  EXPECT_THROW(GetTeam(Second).GetRoster(), EFileError);
}

TEST_F(DamagedLeague, LeavesTheOtherDisks) {
  TBaseballProfile settings;
  for (const char* name : {"CLOSED", "OPEN"}) TDataDiskCollection(settings).CreateUserDataDisk(name, "");
  const platform::TOrdinaryUser user(FHome.GetPath());
  for (const fs::perms rights : {fs::perms::none, fs::perms::owner_exec}) {
    fs::permissions(FHome / "Data/CLOSED.WDD", rights);
    TDataDiskCollection disks(settings);
    EXPECT_EQ(disks.GetDataDiskList().size(), 1u);
    EXPECT_THAT(disks.TakeFailures(nullptr), ElementsAre(HasSubstr("CLOSED.WDD")));
  }
  fs::permissions(FHome / "Data/CLOSED.WDD", fs::perms::owner_all);
}

TEST_F(DamagedLeague, IsNotCopiedInPart) {
  Cut("ORG00001/T00002RS.ORG", 5);
  const auto before = FHome.GetContent();
  EXPECT_THROW(CopyOrganization(GetLeague(), FDisk, {.Name = "Copy"}), EFileError);
  FDisk.MarkModified();
  SaveDataDisk(FDisk);
  EXPECT_TRUE(FHome.GetContent() == before);
}

}  // namespace
}  // namespace storage
