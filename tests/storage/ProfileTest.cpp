#include <gtest/gtest.h>

#include "platform/Files.h"
#include "storage/settings/Options.h"
#include "storage/settings/Profile.h"
#include "storage/settings/Rules.h"
#include "tests/platform/TestFolder.h"

namespace storage {

class Profile : public testing::Test {
protected:
  Profile() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Installation.ini", "[Folders]\nProgramFolder=" + (FHome / "Programs").string());
  }
  void PutSettings(const std::string& text) { FHome.Put("Data/Config Files/YOLT_YKZ.ini", text); }

  platform::TTestFolder FHome;
};

TEST_F(Profile, ReadsWhatIsMalformedAsTheDefault) {
  PutSettings("[A]\nword=70000\nsmall=-1\nnumber=12x\non=oN\nyes=Yes\n");
  const TBaseballProfile profile;
  EXPECT_EQ(profile.ReadWord("A", "word", 5), 5);
  EXPECT_EQ(profile.ReadWord("A", "small", 5), 5);
  EXPECT_EQ(profile.ReadInteger("A", "word", 5), 70000);
  EXPECT_EQ(profile.ReadInteger("A", "number", 5), 5);
  EXPECT_TRUE(profile.ReadBool("A", "on", false));
  EXPECT_FALSE(profile.ReadBool("A", "yes", true));
  EXPECT_TRUE(profile.ReadBool("A", "none", true));
}

TEST_F(Profile, NeedsAnInstallation) {
  EXPECT_THROW(TBaseballProfile(), std::runtime_error);
}

TEST_F(Profile, TakesItsNameFromTheArgumentsUnlessTheyAreFiles) {
  const struct {
    std::vector<std::string> Arguments;
    const char* Name;
  } cases[] = {
      {{}, "Yolt_YKZ.INI"},
      {{"/pMySet.ini"}, "MYSET.INI"},
      {{"/PA.INI", "PlayAuto", "/PB.INI"}, "B.INI"},
      {{"/P", "/PX"}, "Yolt_YKZ.INI"},
      {{"/proc/x"}, "Yolt_YKZ.INI"},
      {{"/P.."}, "Yolt_YKZ.INI"},
  };
  for (const auto& c : cases) EXPECT_EQ(TBaseballProfile::GetSettingsName(c.Arguments), c.Name);
}

TEST_F(Profile, FindsFilesOfTheInstallationAndNothingOutsideIt) {
  PutSettings(
      "[BASEBALL.AUDIO]\nTalk.Audio=hello.vat\nBad.Audio=../"
      "secret\n[GRAPHICS.GCI]\nBig=1024,768,256\nSmall=640,x,16,\"Small, old\"\n");
  FHome.Put("Data/secret", "");
  FHome.Put("Data/Sfx/HELLO.VAT", "");
  FHome.Put("Programs/Tables/Hello.Vat", "");
  const TBaseballProfile profile;
  EXPECT_EQ(profile.AudioFilePath("Talk.Audio"), FHome / "Programs/Tables/Hello.Vat");
  EXPECT_EQ(profile.AudioFilePath("Bad.Audio"), std::nullopt);
  EXPECT_EQ(profile.AudioFilePath("None.Audio"), std::nullopt);

  EXPECT_EQ(profile.ReadGraphicsNames(), (std::vector<std::string>{"Big", "Small"}));
  EXPECT_EQ(profile.ReadGraphicsEntry("Big")->Caption, "(Unknown)");
  EXPECT_EQ(profile.ReadGraphicsEntry("Small")->Caption, "Small, old");
  EXPECT_EQ(profile.ReadGraphicsEntry("Small")->Numbers, (std::array{640, 0, 16}));
  EXPECT_FALSE(profile.ReadGraphicsEntry("None"));
}

TEST_F(Profile, KeepsTheUsersOptions) {
  PutSettings("[BASEBALL]\nBroadcastLevel=9\nAnnouncersTeam=5\nLevelCrowd=-300\n");
  TBaseballProfile profile;
  const RSoundOptions sound = ReadSoundOptions(profile);
  EXPECT_EQ(sound.BroadcastLevel, 4);
  EXPECT_EQ(sound.AnnouncersTeam, TSide::Home);
  EXPECT_EQ(sound.LevelCrowd, -300);

  RLocalOptions options = ReadGeneralOptions(profile);
  EXPECT_EQ(options.LastName, " YOU ");
  options.FirstName = "Ana";
  options.Birthday = {5, 4, 1961};
  options.ShowStats = false;
  options.PrintFont = {"Arial", 9, 400};
  options.SaveStats = false;
  WriteGeneralOptions(profile, static_cast<RPersonalOptions>(options));
  WriteGeneralOptions(profile, static_cast<RDisplayOptions>(options));
  WriteGeneralOptions(profile, static_cast<RPrintOptions>(options));
  const RLocalOptions stored = ReadGeneralOptions(profile);
  EXPECT_EQ(stored.LastName, " YOU ");
  EXPECT_EQ(stored.FirstName, "Ana");
  EXPECT_EQ(stored.Birthday, (RDate{5, 4, 1961}));
  EXPECT_FALSE(stored.ShowStats);
  EXPECT_EQ(stored.PrintFont, options.PrintFont);
  EXPECT_TRUE(stored.SaveStats);  // which nobody wrote
}

TEST_F(Profile, KeepsTheUsersRulesButNoEndlessDecisions) {
  PutSettings("[BASEBALL]\nSkillLevel=15000\nDHAllowed=On\n");
  TBaseballProfile profile;
  TRules rules;
  rules.GamesPerTeam = 162;
  rules.LoadGameDefaults(profile);
  EXPECT_EQ(rules.SkillLevel, 15000);
  EXPECT_TRUE(rules.DesignatedHitter);
  EXPECT_TRUE(rules.ExitDuringGame);
  EXPECT_EQ(rules.GamesPerTeam, 162);

  rules.SkillLevel = 25000;
  rules.BuntForHit = true;
  rules.SaveGameDefaults(profile);
  rules = TRules();
  rules.LoadGameDefaults(profile);
  EXPECT_EQ(rules.SkillLevel, 15000);
  EXPECT_TRUE(rules.BuntForHit);
}

}  // namespace storage
