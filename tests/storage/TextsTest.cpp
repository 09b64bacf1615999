#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "storage/files/Texts.h"
#include "storage/settings/Colors.h"
#include "storage/settings/Fonts.h"

namespace storage {

TEST(Texts, AreReadFieldByField) {
  std::string_view text = "a,\"b,c\",,12x, 7 ,\"open,99999999999";
  EXPECT_EQ(ParseStrField(text), "a");
  EXPECT_EQ(ParseStrField(text), "b,c");
  EXPECT_EQ(ParseStrField(text, "none"), "none");
  EXPECT_EQ(ParseIntField(text, 5), 5);
  EXPECT_EQ(ParseIntField(text, 5), 7);
  EXPECT_EQ(ParseStrField(text), "\"open");
  EXPECT_EQ(ParseIntField(text, 5), 5);
  EXPECT_EQ(ParseStrField(text, "end"), "end");
}

TEST(Texts, AreAbbreviated) {
  const struct {
    const char* Name;
    const char* Short;
  } cases[] = {{"New York", "NY"}, {"  Boston ", "Bos"}, {"San  Juan del Sur", "SJd"}, {"Q", "Q"}, {" ", ""}};
  for (const auto& c : cases) EXPECT_EQ(Abbreviate(c.Name), c.Short) << c.Name;
}

TEST(FontTexts, GiveTheFontAndPassOverTheRest) {
  const RFontDescriptor font{"Arial", 10, 700, true, false, true};
  EXPECT_EQ(FontDescriptorToStr(font), "\"Arial\",10,700,Italic,StrikeOut");
  EXPECT_EQ(StrToFontDescriptor(FontDescriptorToStr(font)), font);
  EXPECT_EQ(ShowFontDescriptor(font), "Arial 10p Bold Italic StrikeOut ");

  const struct {
    const char* Text;
    RFontDescriptor Font;
  } cases[] = {
      {"", {}},
      {"\"A, B\" ; 12 pt ; 1200", {"A, B", 12}},
      {"italic \"Arial\",0,400,,UNDERLINE italic", {"Arial", 0, 400, false, true}},
      {"Arial,10,400", {"", 10, 400}},
      {"\"Pe\xF1"
       "a\",10",
       {"", 10}},
      {"\"Arial,10", {"", 10}},
  };
  for (const auto& c : cases) EXPECT_EQ(StrToFontDescriptor(c.Text), c.Font) << c.Text;
}

TEST(PaletteTexts, GiveAllColorsOrAllDefaults) {
  const TColor red = MakeColor(255, 0, 0), blue = MakeColor(0, 0, 255);
  const TPalette defaults = {blue, blue};
  const struct {
    const char* Text;
    TPalette Colors;
  } cases[] = {
      {"", defaults},
      {"(255,0,0),*", {red, TColor::None}},
      {"(255,0,0)", defaults},
      {"*,(255,0,0),(1,2,3)", {TColor::None, red}},
  };
  for (const auto& c : cases) EXPECT_EQ(StrToPalette(c.Text, defaults), c.Colors) << c.Text;
  EXPECT_EQ(StrToPalette(PaletteToStr({red, TColor::None}), defaults), (TPalette{red, TColor::None}));
  for (const char* text : {"(255,0,0), *", "(255,0)", "(1,2,3)(1,2,3)", "1", ",*", "*,*,*", "((1,2,3)"}) {
    EXPECT_THROW(StrToPalette(text, defaults), std::range_error) << text;
  }
}

TEST(Colors, AreScaledAndBlendedPartByPart) {
  EXPECT_EQ(ScaleColor(66, MakeColor(0, 255, 10)), MakeColor(0, 168, 6));
  EXPECT_EQ(ScaleColor(200, MakeColor(0, 255, 10)), MakeColor(0, 255, 20));
  EXPECT_EQ(BlendColor(MakeColor(0, 200, 7), MakeColor(100, 0, 7), 3, 10), MakeColor(30, 140, 7));
}

}  // namespace storage
