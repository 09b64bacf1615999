#include <gmock/gmock.h>

#include "playbyplay/Effects.h"
#include "playbyplay/SoundSources.h"
#include "tests/platform/TestFolder.h"

namespace playbyplay {
namespace {

using testing::ElementsAre;
using testing::Pair;

class Effects : public testing::Test {
protected:
  TSFXCategoryCollection Load(const std::string& more) {
    Folder.Put("Sfx/sfx.ini",
               "[Sounds]\nA=C:\\Old\\a.snd\nB b=../../b\nC=c.wav\n[Categories]\nHome Run=random\nFixed=NO\n" + more);
    return TSFXCategoryCollection(Profile, 1);
  }

  static std::map<std::string, int> Draw(TSFXCategoryCollection& effects, const char* category = "homerun") {
    std::map<std::string, int> drawn;
    for (int time = 0; time < 1000; ++time) {
      if (const auto instance = effects.Choose(category)) ++drawn[instance->Sound];
    }
    return drawn;
  }

  platform::TTestFolder Folder;
  storage::TBaseballProfile Profile{Folder.GetPath(), Folder.GetPath()};
};

TEST_F(Effects, AreDrawnByWeightFromAllKeysOfALongSection) {
  std::string section = "[Fixed]\nx=A,,1,UNLIMITED\n[HomeRun]\n";
  for (int i = 0; i < 100; ++i) section += "without a limit " + std::to_string(i) + "=C,,9\n";
  TSFXCategoryCollection effects = Load(section + "x=A,,0,UNLIMITED\ny=bb,,3,Un limited");
  const auto drawn = Draw(effects);
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn.at("a.WAV"), 250, 50);
  EXPECT_NEAR(drawn.at("b.WAV"), 750, 50);
  EXPECT_TRUE(Draw(effects, "Fixed").empty());
}

TEST_F(Effects, KeepTheirLimitsWhileBallparksComeAndGo) {
  TSFXCategoryCollection effects = Load(
      "[HomeRun]\nx=A,,1,PERGAME,2\ny=Bb,,1,PERSESSION\n[Park]\nHomeRun.X=C,,1,PERGAME,3\nCategories.Own=RANDOM\nOwn.z="
      "A,,1,PERGAME");
  EXPECT_THAT(Draw(effects), ElementsAre(Pair("a.WAV", 2), Pair("b.WAV", 1)));
  effects.ApplySection("PARK");
  EXPECT_THAT(Draw(effects), ElementsAre(Pair("c.WAV", 3)));
  EXPECT_THAT(Draw(effects, "Own"), ElementsAre(Pair("a.WAV", 1)));
  effects.ResetGame();
  effects.ApplySection("Elsewhere");
  EXPECT_THAT(Draw(effects), ElementsAre(Pair("a.WAV", 2)));
  EXPECT_TRUE(Draw(effects, "Own").empty());
}

TEST(NameClips, AreTheWholeNameElseItsFirstWordsElseItsInitial) {
  sound::TVATCollection index;
  for (const char* key : {"john smith", "john", "j.", "st. louis", "st.", "o'vell", "o.", "-.", "you", "p."}) {
    index.Insert(key, static_cast<int>(index.GetEntries().size()));
  }
  const std::pair<const char*, const char*> cases[] = {{"John  Smith", "john smith"},
                                                       {"John Smith Jr.", "john smith"},
                                                       {"John Doe", "john"},
                                                       {"John, Jr.", "john"},
                                                       {"Johnson", "j."},
                                                       {"St.Louis", "st. louis"},
                                                       {"St. Paul", "st."},
                                                       {"O'Vell", "o'vell"},
                                                       {"O'Hara", "o."},
                                                       {"Pe\xF1"
                                                        "a",
                                                        "p."},
                                                       {" YOU ", "you"},
                                                       {"-x", "none"},
                                                       {"Quill", "none"},
                                                       {"", "none"}};
  for (const auto& [name, key] : cases)
    EXPECT_EQ(LookUpNameClip(index, name), index.Search(key).value_or(NoClip)) << name;
}

}  // namespace
}  // namespace playbyplay
