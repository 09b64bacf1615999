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

TEST(NumberSpeaker, SpeaksAveragesDecimalsAndLargeNumbers) {
  using enum TPhraseForm;
  const struct {
    int Value, Decimals;
    TPhraseForm Form;
    const char* Expected;
  } cases[] = {
      {305, 0, Average, "three oh five"},
      {89, 0, Average, "eighty-nine"},
      {300, 0, Average, "three hundred"},
      {312, 0, Average, "three twelve"},
      {345, 2, Cardinal, "three point four five"},
      {50, 2, Cardinal, "point five"},
      {1207, 2, Cardinal, "twelve point oh seven"},
      {400, 2, Cardinal, "four"},
      {21, 0, Ordinal, "twenty-first"},
      {10'000, 0, Ordinal, "ten thousandth"},
      {200'005, 0, Cardinal, "two hundred thousand five"},
      {913'040, 0, Cardinal, "nine hundred thirteen thousand forty"},
      {999'999, 0, Cardinal, "nine hundred ninety nine thousand nine hundred ninety-nine"},
  };
  engine::TTestNotices notices;
  const engine::TTables tables = engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", notices);
  const TAnnouncerSymbols symbols = LoadInstalledSymbols();
  // The words of the phrases, as the sound program would put them together.
  const std::function<std::string(const sound::TQNSMssgSeqCollection&)> hear = [&](const auto& speech) {
    const sound::TQNSMssgDescriptor& item = speech.Items.at(0);
    std::string words;
    std::size_t variable = 0;
    for (const TMSGComponent& part :
         ParseMessageText(tables.ReadNumberPhraseText(std::get<int>(item.Key))).Components) {
      words += part.IsText() ? std::string(part.GetText()) : hear(item.Variables.at(variable++).value());
    }
    return words;
  };
  for (const auto& c : cases) {
    sound::TQNSMssgSeqCollection speech;
    TNumberSpeaker(tables, symbols, notices).SayInWords(c.Value, c.Decimals, c.Form, &speech);
    EXPECT_EQ(hear(speech), c.Expected);
  }
}

}  // namespace
}  // namespace playbyplay
