#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "storage/disks/DataDisks.h"
#include "tests/platform/OrdinaryUser.h"
#include "tests/support/TestLeague.h"

namespace storage {

TEST(DataDisks, AreThoseThatTheSettingsKnow) {
  support::TTestHome home;
  TBaseballProfile settings;
  settings.WriteString("Data Disks", "7", "1998,,Season 1998,S-98,0");
  settings.WriteString("Data Disks", "3", "1990,,Season 1990,s-90,0");
  for (const char* file : {"S-98.WDD/PLAYERS.DAT", "S-90.wdd/players.dat", "UNKNOWN.WDD/PLAYERS.DAT", "FILE.WDD"}) {
    home.Put(std::string("Data/") + file, "");
  }
  const auto getNames = [](const TDataDiskCollection& disks) {
    std::vector<std::string> names;
    for (const auto& disk : disks.GetDataDiskList()) names.push_back(disk->GetName());
    return names;
  };
  TDataDiskCollection disks(settings);
  EXPECT_THAT(getNames(disks), testing::ElementsAre("S-90", "S-98"));
  EXPECT_EQ(disks.OpenDataDisk("UNKNOWN"), nullptr);

  TDataDisk* mine = disks.CreateUserDataDisk("U-MINE", "My, own");
  ASSERT_TRUE(mine);
  EXPECT_EQ(mine->GetNumber(), 32768);
  EXPECT_EQ(mine->GetDescription(), "My  own");
  EXPECT_EQ(disks.CreateUserDataDisk("u-mine", ""), nullptr);
  EXPECT_EQ(disks.CreateUserDataDisk("U-NEXT", "")->GetNumber(), 32769);
  mine->AddPlayer({});
  SaveDataDisk(*mine);
  EXPECT_EQ(disks.OpenDataDisk("U-MINE")->GetPlayers().size(), 1u);

  disks.RemoveDataDisk(*disks.FindDataDisk("u-mine"));
  EXPECT_FALSE(std::filesystem::exists(home / "Data/U-MINE.WDD"));
  EXPECT_THAT(getNames(TDataDiskCollection(settings)), testing::ElementsAre("S-90", "S-98", "U-NEXT"));
}

TEST(DataDisks, ComeAndGoWithTheirLinesOrNotAtAll) {
  support::TTestHome home;
  TBaseballProfile settings;
  TDataDiskCollection disks(settings);
  TDataDisk& first = *disks.CreateUserDataDisk("U-FIRST", "");
  const platform::TOrdinaryUser user(home.GetPath());
  auto before = home.GetContent();
  for (const char* name : {"", "U-A,B", "U-A\nB", "U-THIRTEENXYZ", "../U", "U.A"}) {
    EXPECT_THROW(disks.CreateUserDataDisk(name, ""), std::invalid_argument) << name;
  }
  {
    const platform::TReadOnly readOnly(home / "Data/Config Files");
    EXPECT_THROW(disks.CreateUserDataDisk("U-NEXT", ""), platform::EFileError);
    EXPECT_THROW(disks.RemoveDataDisk(first), platform::EFileError);
  }
  EXPECT_EQ(home.GetContent(), before);
  EXPECT_EQ(disks.FindDataDisk("U-FIRST"), &first);

  settings.WriteInteger("DATADISK.REGISTRATION", "MaxID", 5);
  before = home.GetContent();
  EXPECT_THAT([&] { disks.CreateUserDataDisk("U-NEXT", ""); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("MaxID")));
  EXPECT_EQ(home.GetContent(), before);
}

}  // namespace storage
