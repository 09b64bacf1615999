#include <gmock/gmock.h>

#include "game/Ballparks.h"
#include "platform/DataFolder.h"
#include "storage/settings/Profile.h"
#include "tests/engine/TestGame.h"
#include "tests/support/TestLeague.h"

namespace game {

TEST(Ballparks, ThatAreDamagedGiveWayAndStayAsTheyAre) {
  const std::string badPalette = "[1920x1080]\nField=DHARB\nScoresPalette=(x)\n";
  const platform::TBytes bitmap = platform::GetDisk().Read(INSTALLATION "/BallParks/DHARB.DIB");
  const std::map<std::string, std::string> cases[] = {
      {{"BallParks/DHARB.DIB", std::string(bitmap.begin(), bitmap.begin() + std::ssize(bitmap) / 2)}},
      {{"BallParks/DHARB.DIB", "BMnoise"}},
      {{"BallParks/FL-DHARB.INI", badPalette}},
      {{"BallParks/FL-DHARB.INI", "noise"}, {"BallParks/FL-DGENR.INI", badPalette}},
      {{"Config Files/Yolt_YKZ.INI", "noise"}},
  };
  const support::TTestHome home;
  home.Put("Installation.ini", "[Folders]\nProgramFolder=" INSTALLATION);
  platform::PrepareDataFolder();
  const storage::TBaseballProfile profile;
  for (const auto& files : cases) {
    for (const auto& [file, content] : files) home.Put("Data/" + file, content);
    engine::TTestNotices notices;
    auto [park, picture] = OpenBallpark(profile, "FL-DHARB", {1920, 1080}, notices);
    EXPECT_EQ(park.GetParkName(), UsualBallpark);
    EXPECT_FALSE(picture.Read(picture.GetSize()).GetImage().isNull());
    EXPECT_THAT(notices.Texts, testing::ElementsAre(testing::HasSubstr("FL-DHARB")));
    park.Save();
    for (const auto& [file, content] : files) {
      EXPECT_EQ(platform::GetDisk().Read(home / ("Data/" + file)), platform::ToBytes(content));
      std::filesystem::copy_file(INSTALLATION "/" + file, home / ("Data/" + file),
                                 std::filesystem::copy_options::overwrite_existing);
    }
  }
}

}  // namespace game
