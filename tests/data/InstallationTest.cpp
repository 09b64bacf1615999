#include <gmock/gmock.h>

#include "platform/Files.h"
#include "platform/Installation.h"
#include "storage/disks/DataDisks.h"
#include "storage/files/Texts.h"
#include "storage/settings/FieldOptions.h"
#include "storage/teams/Organization.h"
#include "tests/platform/TestFolder.h"

namespace storage {

// What a player finds on the first evening, where the build has put it.
class Installation : public testing::Test {
protected:
  Installation() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Installation.ini", "[Folders]\nDataDiskFolder=" INSTALLATION);
  }

  static std::vector<std::string> FindParks() {
    std::vector<std::string> parks = platform::FindFiles(platform::GetDataFolder() / "BallParks", "FL-*.INI");
    for (std::string& park : parks) park.resize(park.size() - 4);
    return parks;
  }

  platform::TTestFolder FHome;
};

TEST_F(Installation, NamesTheStarterLeagueAsTheDefault) {
  TBaseballProfile settings;
  const TDataDiskCollection disks(settings);
  const auto getDefault = [&](std::string_view key) {
    const std::string line = settings.ReadString("COMMON", key);
    std::string_view rest = line;
    const int number = ParseIntField(rest);
    return std::pair(number, std::string(rest));
  };
  const auto [number, name] = getDefault("DefaultDataDisk");
  const TDataDisk* disk = disks.FindDataDiskByNumber(number);
  ASSERT_TRUE(disk) << number;
  EXPECT_EQ(disk->GetName(), name);
  EXPECT_EQ(settings.ReadInteger("DATADISK.REGISTRATION", "MaxID", 0), number + 1);

  const auto [id, title] = getDefault("DefaultOrganization");
  const TOrganization* organization = disk->FindOrganization(TOrganizationId(id));
  ASSERT_TRUE(organization) << id;
  EXPECT_EQ(organization->GetName(), title);
  for (const auto& team : organization->GetTeams()) {
    EXPECT_THAT(FindParks(), testing::Contains("FL-D" + team->GetBallparkCode())) << team->GetFullName();
  }
}

TEST_F(Installation, HasBallparksThatAreReadyToPlayIn) {
  const TBaseballProfile settings;
  EXPECT_THAT(FindParks(), testing::Contains(settings.ReadString("BASEBALL", "Field")));
  for (const std::string& name : FindParks()) {
    SCOPED_TRACE(name);
    TFieldOptions park(settings, name);
    const RFieldEffects effects = park.GetFieldEffects(2000);
    EXPECT_EQ(effects.WindStrength == TWindStrength::None, park.IsDomed());
    EXPECT_EQ(effects.WindIn + effects.WindOut + effects.WindNone, 162);

    for (const char* layout : {"1920x1080", "1024x768x256"}) {
      park.Load(layout);
      EXPECT_EQ(park.GraphicsName(), layout);
      // Width and height stand in a bitmap's head.
      const platform::TBytes picture = platform::GetDisk().Read(park.GetPictureFile().value());
      const int width = picture.at(18) + 256 * picture.at(19), height = picture.at(22) + 256 * picture.at(23);
      EXPECT_EQ(picture.size(), 54u + 3u * 1920 * 1080);
      for (const RFigurePlace& figure : park.GetLayout().Figures) {
        EXPECT_TRUE(figure.Point.X > 0 && figure.Point.X < width && figure.Point.Y > 0 && figure.Point.Y < height);
        EXPECT_NE(figure.Horizontal, tFOPositionAlignment::alignNone);
      }
    }
  }
}

// The game saves its park whenever it ends. That is no change of the user's.
TEST_F(Installation, HasBallparksThatStayAsTheyAreWhenTheyAreSaved) {
  const TBaseballProfile settings;
  for (const std::string& name : FindParks()) {
    const auto file = settings.DataFilePath("BallParks", name + ".INI");
    const platform::TBytes before = platform::GetDisk().Read(file);
    TFieldOptions(settings, name).Save();
    EXPECT_EQ(platform::GetDisk().Read(file), before) << name;
  }
}

}  // namespace storage
