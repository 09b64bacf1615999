#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "playbyplay/AnnouncerSymbols.h"
#include "tests/playbyplay/AnnouncedGame.h"

namespace playbyplay {
namespace {

TEST(AnnouncerSymbols, GiveVariablesTheirNumbersAndReportWhatIsMissing) {
  const platform::TTestFolder folder("/dev/shm");
  int number = 100;
  std::string messages = "[SYMBOL]\nBlankLine=-32768\nUnitPause=1\nBattedBall=2\nAHalf=3\nAndAHalf=40000\n";
  for (const auto& variable : Variables) {
    const bool isShared = variable.Name == "TEAM" || variable.Name == "SCORE";
    if (variable.Name == "LEAD") continue;
    messages += "_" + std::string(variable.Name) + "=" + std::to_string(isShared ? 12 : ++number) + "\n";
  }
  folder.Put("MSSGS.SYM", messages);
  std::string numbers = "[SYMBOL]\n";
  for (const auto& variable : NumberVariables) {
    numbers += "_" + std::string(variable.Name) + "=" + std::to_string(++number) + "\n";
  }
  folder.Put("NUMS.SYM", numbers);

  engine::TTestNotices notices;
  const TAnnouncerSymbols symbols = LoadAnnouncerSymbols(folder.GetPath(), notices);
  EXPECT_EQ(symbols.BlankLine, -32768);
  EXPECT_EQ(symbols.AndAHalf, -1);
  EXPECT_EQ(symbols.FindVariable("team")->Id, TLanguageVariable::Team);
  EXPECT_EQ(symbols.FindVariable("SCORE")->Id, TLanguageVariable::Team);  // has the same number
  EXPECT_EQ(symbols.FindVariable("LEAD"), nullptr);
  EXPECT_EQ(symbols.FindVariable("mtanXp0N"), nullptr);
  EXPECT_EQ(symbols.FindNumberVariable("MTANXP0N")->Name, "mtanXp0N");
  EXPECT_THAT(notices.Texts, testing::UnorderedElementsAre(testing::EndsWith("Symbol = _LEAD"),
                                                           testing::EndsWith("Symbol = AndAHalf")));
}

TEST(AnnouncerSymbols, AreNeeded) {
  const platform::TTestFolder folder("/dev/shm");
  engine::TTestNotices notices;
  EXPECT_THROW(LoadAnnouncerSymbols(folder.GetPath(), notices), std::runtime_error);
}

}  // namespace
}  // namespace playbyplay
