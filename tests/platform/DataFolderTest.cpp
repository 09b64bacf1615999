#include <gmock/gmock.h>

#include "platform/Checksum.h"
#include "platform/DataFolder.h"
#include "tests/platform/OrdinaryUser.h"
#include "tests/platform/TestFolder.h"

namespace platform {

using testing::Contains;
using testing::Key;
using testing::Not;
using testing::Pair;

class DataFolder : public testing::Test {
protected:
  DataFolder() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Installation.ini", "[Folders]\nProgramFolder=" + (FHome / "Programs").string());
    for (const char* file : {"Tables/T", "Managers/Halcyon/MGR1", "Managers/MGR2", "BallParks/FL-D", "BallParks/FL-N",
                             "Config Files/S.INI", "Halcyon.WDD/ORG00001/TEAM"}) {
      Build(file, "first");
    }
    PrepareDataFolder();
  }

  // Each build is later than the one before.
  void Build(const std::string& file, std::string_view content) {
    FHome.Put("Programs/" + file, content);
    std::filesystem::last_write_time(FHome / ("Programs/" + file),
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(++FBuild));
  }
  std::map<std::string, std::string> GetData() const {
    auto files = FHome.GetContent();
    std::erase_if(files, [](const auto& file) { return !file.first.starts_with("Data/"); });
    return files;
  }

  TTestFolder FHome;
  int FBuild = 0;
};

TEST_F(DataFolder, IsMadeFromWhatLiesWithThePrograms) {
  EXPECT_THAT(GetData(), Contains(Pair("Data/Managers/Halcyon/MGR1", "first")));
  EXPECT_THAT(GetData(), Contains(Pair("Data/Halcyon.WDD/ORG00001/TEAM", "first")));
  EXPECT_THAT(GetData(), Not(Contains(Key("Data/Tables/T"))));
}

TEST_F(DataFolder, IsRenewedWhereTheUserChangedNothing) {
  FHome.Put("Data/BallParks/FL-D", "mine");
  FHome.Put("Data/BallParks/FL-NEW", "mine");
  std::filesystem::remove(FHome / "Data/BallParks/FL-N");
  std::filesystem::remove_all(FHome / "Data/Halcyon.WDD");
  for (const int build : {2, 3}) {
    for (const char* file : {"Managers/MGR2", "BallParks/FL-D", "BallParks/FL-N", "BallParks/FL-NEW",
                             "Config Files/S.INI", "Halcyon.WDD/ORG00001/TEAM"}) {
      Build(file, "build " + std::to_string(build));
    }
    PrepareDataFolder();
    auto data = GetData();
    data.erase("Data/Installed.txt");
    EXPECT_THAT(data, testing::ElementsAre(Pair("Data/BallParks/FL-D", "mine"), Pair("Data/BallParks/FL-NEW", "mine"),
                                           Pair("Data/Config Files/S.INI", "first"),
                                           Pair("Data/Managers/Halcyon/MGR1", "first"),
                                           Pair("Data/Managers/MGR2", "build " + std::to_string(build))));
  }
}

TEST_F(DataFolder, GetsBackWhatProgramsNeedThoughARenewalIsRefused) {
  for (const char* file : {"Config Files/Yolt_YKZ.INI", "BallParks/FL-DGENR.INI"}) Build(file, "needed");
  PrepareDataFolder();
  std::filesystem::remove_all(FHome / "Data/Config Files");
  FHome.Put("Data/BallParks/FL-DGENR.INI", "");
  Build("Managers/MGR2", "second");
  const TOrdinaryUser user(FHome.GetPath());
  {
    const TReadOnly readOnly(FHome / "Data/Managers");
    PrepareDataFolder();
    EXPECT_THAT(GetData(), testing::IsSupersetOf({Pair("Data/Config Files/Yolt_YKZ.INI", "needed"),
                                                  Pair("Data/BallParks/FL-DGENR.INI", "needed"),
                                                  Pair("Data/Managers/MGR2", "first")}));
  }
  PrepareDataFolder();
  EXPECT_THAT(GetData(), Contains(Pair("Data/Managers/MGR2", "second")));
}

TEST_F(DataFolder, IsRenewedThoughTheGameNotedWhichLayoutItShows) {
  const auto getPark = [](std::string_view layout, std::string_view location) {
    return "[FIELD]\nGCI=" + std::string(layout) + "\nLocation=" + std::string(location) + '\n';
  };
  for (const char* file : {"BallParks/FL-SEEN", "BallParks/FL-MINE"}) Build(file, getPark("Large", "Old Town"));
  PrepareDataFolder();
  FHome.Put("Data/BallParks/FL-SEEN", getPark("Small", "Old Town"));
  FHome.Put("Data/BallParks/FL-MINE", getPark("Small", "My Town"));
  for (const char* location : {"New Town", "Newer Town"}) {
    for (const char* file : {"BallParks/FL-SEEN", "BallParks/FL-MINE"}) Build(file, getPark("Large", location));
    PrepareDataFolder();
    EXPECT_THAT(GetData(), Contains(Pair("Data/BallParks/FL-SEEN", getPark("Small", location))));
    EXPECT_THAT(GetData(), Contains(Pair("Data/BallParks/FL-MINE", getPark("Small", "My Town"))));
  }
}

TEST_F(DataFolder, HoldsOnlyThosePicturesThatTheUserChanged) {
  for (const char* file : {"BallParks/DSAME.DIB", "BallParks/DMINE.DIB"}) Build(file, "first");
  PrepareDataFolder();
  EXPECT_THAT(GetData(), Not(Contains(Key("Data/BallParks/DSAME.DIB"))));

  // An earlier version copied them.
  std::string list = GetData()["Data/Installed.txt"];
  for (const char* name : {"DSAME.DIB", "DMINE.DIB"}) {
    list += "1 " + std::to_string(GetChecksum(ToBytes("first"))) + " BallParks/" + name + '\n';
    FHome.Put("Data/BallParks/" + std::string(name), "first");
  }
  FHome.Put("Data/Installed.txt", list);
  FHome.Put("Data/BallParks/DMINE.DIB", "mine");
  for (int start = 1; start <= 2; ++start) {
    PrepareDataFolder();
    EXPECT_THAT(GetData(), Not(Contains(Key("Data/BallParks/DSAME.DIB"))));
    EXPECT_THAT(GetData(), Contains(Pair("Data/BallParks/DMINE.DIB", "mine")));
    EXPECT_THAT(GetData()["Data/Installed.txt"], Not(testing::HasSubstr(".DIB")));
  }
}

TEST_F(DataFolder, GetsWhatItCanAndTellsOnceWhatIsRefused) {
  const char* const parkFiles[] = {"BallParks/FL-DPARK", "BallParks/FL-NPARK", "Field Effects/FE-PARK"};
  for (const char* file : parkFiles) Build(file, "first");
  PrepareDataFolder();
  for (const char* file : parkFiles) Build(file, "second");
  Build("Managers/MGR2", "second");
  const TOrdinaryUser user(FHome.GetPath());
  {
    const TReadOnly list(FHome / "Data/Installed.txt"), effects(FHome / "Data/Field Effects/FE-PARK");
    EXPECT_THAT(PrepareDataFolder(), testing::Optional(testing::HasSubstr("Data/Field Effects/FE-PARK: ")));
    EXPECT_EQ(PrepareDataFolder(), std::nullopt);
    EXPECT_THAT(GetData(), testing::IsSupersetOf(
                               {Pair("Data/Managers/MGR2", "second"), Pair("Data/BallParks/FL-DPARK", "first")}));
  }
  EXPECT_EQ(PrepareDataFolder(), std::nullopt);
  for (const char* file : parkFiles) EXPECT_THAT(GetData(), Contains(Pair("Data/" + std::string(file), "second")));
}

TEST_F(DataFolder, StaysAsItIsWhenNothingIsNew) {
  // A user who can't read the originals can't write anything either.
  for (const auto& [file, content] : FHome.GetContent()) {
    if (!file.starts_with("Programs/")) continue;
    const auto built = std::filesystem::last_write_time(FHome / file);
    FHome.Put(file, "not to be read");
    std::filesystem::last_write_time(FHome / file, built);
  }
  const auto before = GetData();
  PrepareDataFolder();
  EXPECT_EQ(GetData(), before);
}

}  // namespace platform
