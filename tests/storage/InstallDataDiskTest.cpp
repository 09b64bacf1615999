#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/DataLock.h"
#include "storage/disks/DataDisks.h"
#include "storage/disks/InstallDataDisk.h"
#include "storage/files/Fingerprint.h"
#include "storage/files/ObjectStream.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"
#include "tests/platform/TestFolder.h"

namespace storage {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// A record as it is stored in the file, byte for byte.
class TRawRecord {
public:
  explicit TRawRecord(std::size_t size) : FBytes(size, '\0') {}
  TRawRecord& Byte(std::size_t at, int value) {
    FBytes.at(at) = static_cast<char>(value);
    return *this;
  }
  TRawRecord& Word(std::size_t at, int value) { return Byte(at, value % 256).Byte(at + 1, value / 256); }
  TRawRecord& Text(std::size_t at, const std::string& text) {
    FBytes.replace(at + 1, text.size(), text);
    return Byte(at, static_cast<int>(text.size()));
  }
  const std::string& Get() const { return FBytes; }

private:
  std::string FBytes;
};

class InstallDataDiskTest : public testing::Test {
protected:
  InstallDataDiskTest() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Data/Config Files/Yolt_YKZ.INI", "[Other]\r\nKey=1\r\n");
    FSettings.emplace();
    FHome.Put("Source/YEAR.DAT", "1998");
    FHome.Put("Source/PLAYERS.S98", std::string(3 * 146, '\0'));
    FHome.Put("Source/NSTAT.S98", std::string(3 * 32, '\0'));
    FHome.Put("Source/PSTAT.S98", std::string(22, '\0'));
    FHome.Put("Source/TRECS.S98", MakeTeam("Port  Ellis", "Pilots").Get() + MakeTeam("New York", "").Get());
    PutLeagues(MakeLeague());
  }

  static TRawRecord MakeTeam(const std::string& city, const std::string& name) {
    TRawRecord team(262);
    team.Text(0, city).Text(16, name).Word(30, 3).Word(34, 2).Word(36, 3);  // the second place is empty
    return team.Text(82, "Usual").Byte(98, 3).Byte(99, 7).Byte(100, 27).Byte(101, 5);
  }
  static TRawRecord MakeLeague() {
    TRawRecord league(458);
    league.Byte(0, 0x11).Byte(1, 2).Byte(2, 2).Byte(3, 2).Text(4, "Lakeshore League");
    league.Text(30, "North").Text(52, "South");
    league.Text(74, "East").Byte(96, 0x82).Text(98, "Open");
    league.Word(218, 2).Byte(220, 1).Byte(221, 0x81).Word(222, 90).Word(224, 72);  // both numbers lie in the division
    return league.Word(226, 1).Byte(228, 1).Word(230, 72).Word(232, 90);
  }
  void PutLeagues(const TRawRecord& second) {
    FHome.Put("Source/LRECS.S98", std::string(458, '\0') + second.Get() + second.Get());
  }
  void PutProfile(const std::string& line) { FHome.Put("Source/S98.INI", "[Data Disks]\n98=" + line + "\n"); }
  RInstallOffer Evaluate() { return EvaluateFolder(*FSettings, FHome / "Source"); }

  platform::TTestFolder FHome;
  std::optional<TBaseballProfile> FSettings;
};

TEST_F(InstallDataDiskTest, OffersTheSeasonOfAFolder) {
  EXPECT_EQ(EvaluateFolder(*FSettings, FHome / "Data").InstallState, RInstallOffer::TState::NoDataDisk);
  const auto before = FHome.GetContent();
  RInstallOffer offer = Evaluate();
  EXPECT_EQ(offer.InstallState, RInstallOffer::TState::Installable);
  EXPECT_EQ(offer.Folder, "U-1998");
  EXPECT_EQ(offer.Description, "1998 Season");
  EXPECT_TRUE(FHome.GetContent() == before);

  const RFileFingerprint found = GetFileFingerprint(FHome / "Source/NSTAT.S98");
  const auto day = [&](int days) { return DateText(AddDays(found.Date, days)); };
  const struct {
    std::string Line;
    bool Matches;
  } cases[] = {
      {"1998,,Season,S-98,0", true},
      {"1999,,Season,S-98,0", false},
      {"1998,,Season,S-98,0,FT,NSTAT.S98," + day(1) + ",No", true},
      {"1998,,Season,S-98,0,FT,NSTAT.S98," + day(-1) + ",No", true},
      {"1998,,Season,S-98,0,FT,NSTAT.S98," + day(2) + ",No", false},
      {"1998,,Season,S-98,0,FT,NSTAT.S98,,12345", false},
      {"1998,,Season,S-98,0,FT,MISSING.S98,,No", false},
      {"1998,,Season,..\\x,0", false},
  };
  for (const auto& c : cases) {
    PutProfile(c.Line);
    EXPECT_EQ(Evaluate().MatchedProfile.has_value(), c.Matches) << c.Line;
  }
  // Another disk has its number.
  PutProfile("1998,,Season,S-98,0");
  FSettings->WriteString("Data Disks", "98", "1998,,Mine,OTHER,0,FT,MISSING.S98,,No");
  EXPECT_FALSE(Evaluate().MatchedProfile);
}

TEST_F(InstallDataDiskTest, RefusesNamesThatAreNoneOrTaken) {
  FHome.Put("Data/u-1998.wdd/PLAYERS.DAT", "");
  const struct {
    const char *Name, *Problem;  // none: it is accepted
  } cases[] = {{"U-1998X", ""},     {"A", ""},       {"U-1998XYZ", "invalid"}, {"-1998", "invalid"},
               {"U 98", "invalid"}, {"", "invalid"}, {"../X", "invalid"},      {"U-1998", "\"U-1998\" already used"}};
  for (const auto& c : cases) {
    const auto problem = ValidateFolderName(*FSettings, c.Name);
    EXPECT_EQ(problem.has_value(), *c.Problem != '\0') << c.Name;
    EXPECT_THAT(problem.value_or(""), HasSubstr(c.Problem)) << c.Name;
  }
}

TEST_F(InstallDataDiskTest, MakesAnOrganizationOfEachLeague) {
  PutProfile("1998,,Season 1998,S-98,0");
  TDataDisk other(FSettings->GetDataFolder(), "Other");
  TObjWriter writer;
  writer.Object(std::as_const(other.CreateOrganization("Other").GetSchedule()));
  const platform::TBytes schedule = writer.TakeBytes();
  platform::GetDisk().Write(FHome / "Source/SCHEDULE.003", schedule);
  InstallDataDisk(*FSettings, Evaluate());
  EXPECT_EQ(Evaluate().InstallState, RInstallOffer::TState::Installed);

  TDataDiskCollection disks(*FSettings);
  TDataDisk& disk = *disks.FindDataDiskByNumber(98);
  EXPECT_EQ(disk.GetPlayers().size(), 3u);
  ASSERT_EQ(disk.GetOrganizations().size(), 2u);
  EXPECT_FALSE(disk.FindOrganization(TOrganizationId(1)));  // an unused record
  EXPECT_FALSE(disk.FindOrganization(TOrganizationId(2))->Is(TOrganizationFlag::StatisticsLocked));
  EXPECT_EQ(platform::GetDisk().Read(FHome / "Data/S-98.WDD/ORG00003/SCHEDULE.ORG"), schedule);

  const TOrganization& league = *disk.FindOrganization(TOrganizationId(3));
  EXPECT_EQ(league.GetName(), "Lakeshore League");
  EXPECT_EQ(league.GetRecord().Abbreviation, "LL");
  EXPECT_EQ(league.GetRecord().Flags, 0x12);
  const TBBComponent& north = *league.FindComponent(TComponentId(65534));
  EXPECT_TRUE(north.GetRules()->DesignatedHitter);
  EXPECT_TRUE(north.GetRules()->ExitDuringGame);
  EXPECT_FALSE(league.FindComponent(TComponentId(65533))->GetRules()->DesignatedHitter);
  const TBBComponent& east = *league.FindComponent(TComponentId(65519));
  EXPECT_EQ(east.GetKind(), TComponentKind::Division);
  EXPECT_EQ(east.GetParent()->GetName(), "South");
  EXPECT_EQ(league.FindComponent(TComponentId(65518))->GetKind(), TComponentKind::Conference);  // a division of none

  const TTeam& pilots = *league.FindTeam(TComponentId(1));
  EXPECT_EQ(pilots.GetFullName(), "Port Ellis Pilots");
  EXPECT_EQ(pilots.GetRecord().Abbreviation, "PE");
  EXPECT_EQ(pilots.GetParent(), &north);
  EXPECT_EQ(pilots.GetRecord().Wins, 0);
  EXPECT_EQ(league.FindTeam(TComponentId(2))->GetParent(), &east);
  EXPECT_THAT(pilots.GetRoster(), ElementsAre(TPlayerId(2), TPlayerId(3)));
  const TLineup& lineup = *pilots.FindLineup("usual");
  EXPECT_EQ(lineup.GetSlot(1), (TLineup::RSlot{TPlayerId(2), TPosition::LeftField}));
  EXPECT_EQ(lineup.GetSlot(2), TLineup::RSlot());  // its place is beyond the roster's
}

TEST_F(InstallDataDiskTest, GivesTheUsersDisksTheNextFreeNumber) {
  FSettings->WriteString("Data Disks", "32768", "0,,Old,OLD,0");
  RInstallOffer offer = Evaluate();
  offer.Description = "1998, Real Season";
  InstallDataDisk(*FSettings, offer);
  EXPECT_EQ(FSettings->ReadString("Data Disks", "32769"), "0,,1998 Real Season,U-1998,0");
  EXPECT_EQ(FSettings->ReadString("DATADISK.REGISTRATION", "MaxID"), "32770");
  const TDataDisk disk(FSettings->GetDataFolder(), "U-1998");
  EXPECT_FALSE(disk.GetOrganizations()[0]->GetConferences()[0]->GetRules());
}

TEST_F(InstallDataDiskTest, LeavesNothingBehindOfADamagedSource) {
  const struct {
    const char* Error;
    TRawRecord League;
  } cases[] = {
      {"too many conferences", MakeLeague().Byte(1, 3)},
      {"too many divisions", MakeLeague().Byte(2, 7)},
      {"too many teams", MakeLeague().Byte(3, 31)},
      {"team that doesn't exist", MakeLeague().Word(226, 3)},
      {"team twice", MakeLeague().Word(226, 2)},
      {"conference that doesn't exist", MakeLeague().Byte(96, 3)},
      {"division that doesn't exist", MakeLeague().Byte(221, 3)},
  };
  { const platform::TDataLock lock; }  // which makes its file
  const auto before = FHome.GetContent();
  const auto expectRefusal = [&](const char* error) {
    std::string message;
    try {
      InstallDataDisk(*FSettings, Evaluate());
    } catch (const platform::EFileError& refusal) {
      message = refusal.what();
    }
    EXPECT_THAT(message, HasSubstr(error));
  };
  for (const auto& c : cases) {
    PutLeagues(c.League);
    expectRefusal(c.Error);
  }
  PutLeagues(MakeLeague());
  const std::pair<std::string, std::string> files[] = {
      {"PLAYERS.S98", "short"},
      {"PLAYERS.S98", std::string(2 * 146, '\0')},
      {"PLAYERS.S98", std::string((TDataDisk::PlayerLimit + 1) * 146, '\0')},
      {"TRECS.S98", MakeTeam("A", "B").Word(30, 4).Get() + MakeTeam("C", "D").Get()},
      {"SCHEDULE.002", "noise"}};
  for (const auto& [file, content] : files) {
    FHome.Put("Source/" + file, content);
    expectRefusal(("Source/" + file).c_str());
    const auto sound = before.find("Source/" + file);
    sound == before.end() ? platform::GetDisk().Remove(FHome / "Source" / file)
                          : FHome.Put(sound->first, sound->second);
  }
  EXPECT_TRUE(FHome.GetContent() == before);

  FHome.Put("Data/U-1998.WDD", "a file in the disk's place");
  EXPECT_THROW(InstallDataDisk(*FSettings, Evaluate()), platform::EFileError);
  EXPECT_TRUE(ReadDataDiskProfiles(*FSettings).empty());
}

}  // namespace
}  // namespace storage
