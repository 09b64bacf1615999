#include <gtest/gtest.h>
#include <sys/stat.h>

#include "storage/settings/FieldOptions.h"
#include "storage/settings/Profile.h"
#include "tests/platform/TestFolder.h"

namespace storage {

class FieldOptions : public testing::Test {
protected:
  FieldOptions() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Data/Config Files/Yolt_YKZ.INI", "[GRAPHICS.GCI]\nBig=1024,768,256,Big\nSmall=640,480,16,Small\n");
  }
  void PutPark(const std::string& text) { FHome.Put("Data/BallParks/FL-DGENR.INI", text); }
  void PutPicture(const std::string& name) { FHome.Put("Data/BallParks/" + name, ""); }
  std::string ReadPark(std::string_view section, std::string_view key) {
    return TGenericProfile(FHome / "Data/BallParks/FL-DGENR.INI").ReadString(section, key, "(none)");
  }

  platform::TTestFolder FHome;
};

TEST_F(FieldOptions, ReadPlacesAsFarAsTheyMakeSense) {
  PutPicture("green.dib");
  PutPark(
      "[FIELD]\nName=Home Field\nDomed=YES\nGCI=small\n"
      "[Small]\nField=GREEN\nFieldFont=\"Arial\",10,400\nViewerFont=\"Courier\",9,700\n"
      "Pos1=-5, center ,7,Bottom\nPos2=70000,Left,5\nPos3=120,Right,45,Bottom\nPos4=top,3 4;Left Right;;Left\n"
      "SBMode=floating\nSBViewer=10,Left,20,Top\nDecisionPanel=30,,40\n");
  const TBaseballProfile profile;
  const TFieldOptions park(profile, "FL-DGENR");
  EXPECT_EQ(park.GetName(), "Home Field");
  EXPECT_EQ(park.GetLocation(), "Baseball Town, USA");
  EXPECT_TRUE(park.IsDomed());
  EXPECT_EQ(park.GetPictureFile(), FHome / "Data/BallParks/green.dib");

  using enum tFOPositionAlignment;
  const RFieldLayout& layout = park.GetLayout();
  EXPECT_EQ(layout.GetFigure(tFOFieldPosition::foPitcher), (RFigurePlace{{-5, 7}, alignCenter, alignRight}));
  EXPECT_EQ(layout.GetFigure(tFOFieldPosition::foCatcher), (RFigurePlace{{0, 5}, alignLeft, alignNone}));
  EXPECT_EQ(layout.GetFigure(tFOFieldPosition::foFirstBaseman), (RFigurePlace{{120, 45}, alignRight, alignRight}));
  EXPECT_EQ(layout.GetFigure(tFOFieldPosition::foSecondBaseman), (RFigurePlace{{0, 0}, alignNone, alignNone}));
  EXPECT_EQ(layout.GetFont(TFieldFont::Viewer).Name, "Courier");
  EXPECT_EQ(layout.GetFont(TFieldFont::Lineups).Name, "Arial");
  EXPECT_EQ(layout.ScoreboardMode, tFOScoreboardMode::fosbFloating);
  EXPECT_EQ(layout.ScoreboardPlaces[static_cast<int>(TScoreboardPlace::Viewer)], (RFieldPoint{10, 20}));
  EXPECT_FALSE(layout.DecisionPanel);
  EXPECT_EQ(layout.GetPalette(TFieldPalette::DlgLineup).size(), 11u);
}

TEST_F(FieldOptions, UseALayoutWhosePictureIsThere) {
  PutPark("[FIELD]\nGCI=Big\n[Big]\nField=MISSING\n[Small]\nField=GREEN\nPos1=1,,1\n[Other]\nField=GREEN\n");
  const TBaseballProfile profile;
  TFieldOptions blind(profile, "FL-DGENR");
  EXPECT_EQ(blind.GetPictureFile(), std::nullopt);
  ASSERT_EQ(mkfifo((FHome / "Data/BallParks/MISSING.DIB").c_str(), 0600), 0);
  EXPECT_EQ(blind.GetPictureFile(), std::nullopt) << "It would wait for the pipe's writer.";
  blind.SetDomed(true);
  blind.Save();
  EXPECT_EQ(ReadPark("FIELD", "Domed"), "Yes");
  EXPECT_EQ(ReadPark("Big", "Pos1"), "(none)");
  EXPECT_EQ(ReadPark("Small", "Pos1"), "1,,1");

  PutPicture("GREEN.DIB");
  const TFieldOptions park(profile, "FL-DGENR");
  EXPECT_EQ(park.GraphicsName(), "Small");
  EXPECT_TRUE(park.GraphicsUsable("SMALL"));
  EXPECT_FALSE(park.GraphicsUsable("Big"));
  EXPECT_FALSE(park.GraphicsUsable("Other"));
}

TEST_F(FieldOptions, ShowThePicturesOfTheProgramsUntilTheUserHasHisOwn) {
  PutPark("[FIELD]\nGCI=Big\n[Big]\nField=GREEN\n");
  FHome.Put("Programs/BallParks/GREEN.DIB", "");
  const TBaseballProfile profile(FHome / "Data", FHome / "Programs");
  EXPECT_EQ(TFieldOptions(profile, "FL-DGENR").GetPictureFile(), FHome / "Programs/BallParks/GREEN.DIB");
  PutPicture("GREEN.DIB");
  EXPECT_EQ(TFieldOptions(profile, "FL-DGENR").GetPictureFile(), FHome / "Data/BallParks/GREEN.DIB");
}

TEST_F(FieldOptions, KeepTheLayoutThatTheUserMade) {
  PutPicture("GREEN.DIB");
  PutPark("[FIELD]\nGCI=Big\n[Big]\nField=GREEN\nDecisionPanel=1024,Left,1024,Top\n");
  const TBaseballProfile profile;
  TFieldOptions park(profile, "FL-DGENR");
  EXPECT_FALSE(park.GetLayout().DecisionPanel) << "never placed";
  park.SetLayout(park.GetLayout());
  EXPECT_FALSE(park.Modified());
  park.Save();
  EXPECT_EQ(TFieldOptions(profile, "FL-DGENR").GetLayout(), park.GetLayout());

  RFieldLayout layout = park.GetLayout();
  layout.Fonts[1] = {"Arial", 12, 700, true};
  layout.Figures[16] = {{-3, 9}, tFOPositionAlignment::alignRight, tFOPositionAlignment::alignCenter};
  layout.ScoreboardMode = tFOScoreboardMode::fosbFloating;
  layout.ScoreboardPlaces = {{{1, 2}, {3, 4}, {5, 6}, {7, 8}, {9, 10}}};
  layout.DecisionPanel = {11, 12};
  layout.Palettes[3][7] = TColor::None;
  park.SetLayout(layout);
  EXPECT_TRUE(park.Modified());
  park.Save();
  EXPECT_FALSE(park.Modified());
  EXPECT_EQ(TFieldOptions(profile, "FL-DGENR").GetLayout(), layout);
}

TEST_F(FieldOptions, LeaveAloneWhatAnotherProgramHasChanged) {
  PutPicture("GREEN.DIB");
  PutPark("[FIELD]\nGCI=Big\nDomed=No\n[Big]\nField=GREEN\nFieldFont=\"Arial\",9,400\n[Small]\nField=GREEN\n");
  const TBaseballProfile profile;
  TFieldOptions idle(profile, "FL-DGENR"), first(profile, "FL-DGENR"), second(profile, "FL-DGENR");
  idle.Load("Small");  // the screen has room for no other
  const auto change = [](TFieldOptions& park, const auto& act) {
    RFieldLayout layout = park.GetLayout();
    act(layout);
    park.SetLayout(layout);
    park.Save();
  };
  first.SetDomed(true);
  change(first, [](auto& layout) { layout.Fonts[0] = {"Roboto", 12, 400}; });
  change(second, [](auto& layout) { layout.Figures[2].Point = {30, 40}; });
  idle.Save();

  const TFieldOptions park(profile, "FL-DGENR");
  EXPECT_TRUE(park.IsDomed());
  EXPECT_EQ(park.GraphicsName(), "Big");
  EXPECT_EQ(park.GetLayout().Fonts[0].Name, "Roboto");
  EXPECT_EQ(park.GetLayout().Fonts[1].Name, "Arial") << "It had no font of its own, and wasn't changed.";
  EXPECT_EQ(park.GetLayout().Figures[2].Point, (RFieldPoint{30, 40}));
}

TEST_F(FieldOptions, GiveEachSeasonItsWind) {
  FHome.Put("Data/Field Effects/FE-GENR.INI",
            "[COMMON]\nFirstYear=1990\nLastYear=1991\n"
            "[1990]\nWindStrength=average\nWindIN=10\nWindOUT=20\nWindNONE=30\nBallparkRating=-50\n[1991]"
            "\nWindStrength=EXTREME\n");
  const TBaseballProfile profile;
  const TFieldOptions park(profile, "FL-DGENR", false);
  const RFieldEffects effects = park.GetFieldEffects(1950);
  EXPECT_EQ(effects.WindStrength, TWindStrength::Average);
  EXPECT_EQ(effects.BallparkRating, -36);
  EXPECT_EQ(park.GetFieldEffects(2000).WindStrength, TWindStrength::Extreme);

  platform::TRandom random(1), same(1);
  for (int i = 0; i < 200; ++i) {
    const int draw = same.Draw(60);
    const TWindDirection expected = draw < 10   ? TWindDirection::In
                                    : draw < 40 ? TWindDirection::None
                                                : TWindDirection::Out;
    EXPECT_EQ(effects.RandomWind(random), expected) << draw;
  }
  for (const char* name : {"FL-D", "FL-DNONE"}) {
    const RFieldEffects none = TFieldOptions(profile, name, false).GetFieldEffects(1990);
    EXPECT_EQ(none.WindNone, 162) << name;
    EXPECT_EQ(none.RandomWind(random), TWindDirection::None) << name;
  }
}

}  // namespace storage
