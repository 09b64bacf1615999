#include <chrono>
#include <gtest/gtest.h>

#include "platform/Files.h"
#include "storage/files/Fingerprint.h"
#include "storage/settings/InstalledDisks.h"
#include "tests/platform/TestFolder.h"

namespace storage {

class InstalledDisks : public testing::Test {
protected:
  InstalledDisks() : FSettings(FHome / "Data/Settings.ini") { setenv("YOLT_HOME", FHome.GetPath().c_str(), 1); }
  void PutSettings(const std::string& lines) { FHome.Put("Data/Settings.ini", "[Data Disks]\r\n" + lines); }
  std::string GetLine(int number) { return FSettings.ReadString("Data Disks", std::to_string(number)); }

  platform::TTestFolder FHome;
  TGenericProfile FSettings;
};

TEST_F(InstalledDisks, KeepTheirLines) {
  const std::string full = "1998,4/5/1999,Season 1998,S-98,7,FT,PLAYERS.S98,,12345,FT,NSTAT.S98,1/2/1999,No";
  PutSettings(
      "40000=2001,,,,\r\n5=" + full +
      "\r\nMaxID=3\r\n70000=1,,,,\r\n6=x,13/1/1999,\"a, b\",S6,0,FT,1,,0,FT,2,,,FT,3,,,FT,4,,\r\n7=1998,,,../x,0\r\n");
  const std::vector<TDDProfile> disks = ReadDataDiskProfiles(FSettings);
  ASSERT_EQ(disks.size(), 3u);
  EXPECT_EQ(disks[0].Number, 5);
  EXPECT_EQ(disks[0].Year, 1998);
  EXPECT_EQ(disks[0].SourceFiles[0].Checksum, 12345u);
  EXPECT_EQ(disks[0].SourceFiles[1].Date, (RDate{2, 1, 1999}));
  disks[0].Save(FSettings);
  EXPECT_EQ(GetLine(5), full);

  EXPECT_EQ(disks[1].SourceFiles.size(), 3u);
  disks[1].Save(FSettings);
  EXPECT_EQ(GetLine(6), "0,,a b,S6,0,FT,1,,No,FT,2,,No,FT,3,,No");

  EXPECT_EQ(disks[2].Folder, "(None)");
}

TEST_F(InstalledDisks, AreFoundByTheirFolder) {
  PutSettings("1=1998,,Old,STARTER,0\n2=1998,,New,Starter,0\n3=1,,Empty,EMPTY,0\n4=1,,A\n5=1,,B\n");
  FHome.Put("Data/starter.wdd/players.dat", "");
  FHome.Put("Data/EMPTY.WDD/YEAR.DAT", "");
  EXPECT_EQ(FindDataDiskProfile(FSettings, FHome / "Data/STARTER.WDD")->Description, "New");
  EXPECT_FALSE(FindDataDiskProfile(FSettings, FHome / "Data/EMPTY.WDD"));
  EXPECT_FALSE(FindDataDiskProfile(FSettings, FHome / "Data/starter"));
  EXPECT_NE(GetLine(1), "");

  FSettings.WriteString("Data Disks", "32768", "2001,,Mine,STARTER,0");
  EXPECT_EQ(FindDataDiskProfile(FSettings, FHome / "Data/STARTER.WDD")->Number, 32768);
  EXPECT_EQ(GetLine(2), "");
  EXPECT_NE(GetLine(4), "");
}

TEST_F(InstalledDisks, AreInstalledFromACompleteSeason) {
  const struct {
    const char* Year;
    const char* Extension;  // none: no season
  } cases[] = {{"1998", "S98"}, {"2005\r\nmore", "T05"}, {"2700", "S00"}, {"x", ""}, {"", ""}, {"99999999999", ""}};
  for (const auto& c : cases) {
    platform::TTestFolder source;
    source.Put("YEAR.DAT", c.Year);
    for (const char* name : {"PLAYERS.", "nstat.", "PSTAT."}) source.Put(name + std::string(c.Extension), "");
    const auto season = CheckInstallDisk(source.GetPath());
    EXPECT_EQ(season ? season->Extension : "", c.Extension) << c.Year;
    platform::GetDisk().Remove(source / (std::string("NSTAT.") + c.Extension));
    EXPECT_FALSE(CheckInstallDisk(source.GetPath())) << c.Year;
  }
  EXPECT_FALSE(CheckInstallDisk(FHome.GetPath()));
}

TEST_F(InstalledDisks, KnowTheirSourceFilesAgain) {
  FHome.Put("FIVE", "\1\2\3\4\5");
  const std::chrono::sys_seconds day = std::chrono::sys_days(std::chrono::year(1998) / 4 / 5) + std::chrono::hours(23);
  std::filesystem::last_write_time(FHome / "FIVE", std::chrono::file_clock::from_sys(day));
  EXPECT_EQ(GetFileFingerprint(FHome / "five").Checksum, 0x04030204u);
  EXPECT_EQ(GetFileFingerprint(FHome / "FIVE").Date, (RDate{5, 4, 1998}));
  EXPECT_THROW(GetFileFingerprint(FHome / "NONE"), platform::EFileError);
}

}  // namespace storage
