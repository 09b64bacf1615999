#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/Files.h"
#include "tests/platform/TestFolder.h"

namespace platform {

using testing::ElementsAre;

TEST(Files, FitOldStylePatterns) {
  const struct {
    const char* Pattern;
    const char* Name;
    bool Fits;
  } cases[] = {
      {"????????.DAT", "ORG.DAT", true},
      {"????????.DAT", "players.dat", true},
      {"????????.DAT", "PLAYERS1X.DAT", false},
      {"????????.DAT", "ORG.I00", false},
      {"*.*", "README", true},
      {"*.*", "a.b.c", true},
      {"*.WDD", "Starter.wdd", true},
      {"*.WDD", "WDD", false},
      {"T?????G?.???", "T00012G1.DAT", true},
      {"T?????G?.???", "T00012G1", true},
      {"T?????G?.???", "T00012L1.DAT", false},
      {"T?????G?.???", "T12G1.DAT", false},
      {"PLYROFF.*", "PLYROFF.I00", true},
      {"PLYROFF.*", "SPLYROFF.I00", false},
      {"GM*.BXS", "GM.BXS", true},
      {"ORG*", "ORG00001", true},
  };
  for (const auto& c : cases) EXPECT_EQ(MatchesPattern(c.Name, c.Pattern), c.Fits) << c.Pattern << " " << c.Name;
}

TEST(Files, AreFoundAndReplacedInAnyLetterCase) {
  TTestFolder folder;
  folder.Put("starter.wdd/org00001/schedule.org", "old");
  EXPECT_EQ(ReadIfPresent(folder / "STARTER.WDD/ORG00001/Schedule.Org"), ToBytes("old"));
  EXPECT_THAT(FindFiles(folder / "Starter.WDD", "ORG*"), ElementsAre("org00001"));

  TSave save(folder.GetPath());
  save.Write(folder / "STARTER.WDD/ORG00001/SCHEDULE.ORG", ToBytes("new"));
  save.Write(folder / "STARTER.WDD/ORG00001/ORG.DAT", ToBytes("more"));
  save.Write(folder / "STARTER.WDD/ORG00001/org.dat", ToBytes("most"));
  save.Commit();
  EXPECT_EQ(folder.GetContent(), (std::map<std::string, std::string>{{"starter.wdd/org00001/schedule.org", "new"},
                                                                     {"starter.wdd/org00001/ORG.DAT", "most"}}));
}

TEST(Files, ThatCantBeReadAreNotTakenForAbsent) {
  TTestFolder folder;
  folder.Put("ORG.DAT/x", "");
  EXPECT_EQ(ReadIfPresent(folder / "PLAYERS.DAT"), std::nullopt);
  EXPECT_THROW(ReadIfPresent(folder / "ORG.DAT"), EFileError);
}

}  // namespace platform
