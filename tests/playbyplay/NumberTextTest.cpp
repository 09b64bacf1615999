#include <gtest/gtest.h>

#include "playbyplay/NumberText.h"
#include "tests/playbyplay/AnnouncedGame.h"

namespace playbyplay {
namespace {

TEST(NumberSpeaker, SaysNumbersWithTheInstalledPhrases) {
  using enum TPhraseForm;
  using enum TNumberText;
  const struct {
    int Value;
    TPhraseForm Form;
    TNumberText Text;
    const char* Expected;
  } cases[] = {
      {0, Cardinal, Digits, "nothing"},   {42, Cardinal, Digits, "42"},    {-3, Cardinal, Digits, "-3"},
      {7, Cardinal, Words, "seven"},      {10, Cardinal, Words, "ten"},    {17, Cardinal, Words, "seventeen"},
      {42, Cardinal, Words, "forty-two"}, {30, Cardinal, Words, "thirty"}, {300, Cardinal, Choice, "three hundred"},
      {1234, Cardinal, Choice, "1234"},   {9, Ordinal, Words, "ninth"},    {21, Ordinal, Digits, "21st"},
      {12, Ordinal, Digits, "12th"},      {103, Ordinal, Digits, "103rd"}, {0, Ordinal, Digits, ""},
      {1000000, Cardinal, Words, ""},
  };
  engine::TTestNotices notices;
  const engine::TTables tables = engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", notices);
  const TAnnouncerSymbols symbols = LoadInstalledSymbols();
  const TNumberSpeaker speaker(tables, symbols, notices);
  for (const auto& c : cases) EXPECT_EQ(speaker.SpeakNumber(c.Value, c.Form, c.Text), c.Expected) << c.Value;
  EXPECT_TRUE(notices.Texts.empty());
}

}  // namespace
}  // namespace playbyplay
