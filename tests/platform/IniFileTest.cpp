#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/IniFile.h"
#include "platform/Installation.h"
#include "tests/platform/TestFolder.h"

namespace platform {

using testing::ElementsAre;

TEST(IniText, ChangesOneLineAndLeavesTheOthersAlone) {
  const struct {
    const char* What;
    const char* Section;
    const char* Key;
    const char* Value;
    const char* Before;
    const char* After;
  } cases[] = {
      {"replaced in any letter case", "common", "lastname", "Ruiz",
       "; mine\r\n[COMMON]\r\nLastName = Pe\xF1"
       "a  \r\nx=1\r\n",
       "; mine\r\n[COMMON]\r\nLastName = Ruiz  \r\nx=1\r\n"},
      {"first of two", "A", "k", "3", "[A]\n;k=0\nk=1\nk=2\n[a]\nk=4", "[A]\n;k=0\nk=3\nk=2\n[a]\nk=4"},
      {"new key before the blank line", "A", "k", "1", "[A]\nx=1\n\n[B]\n", "[A]\nx=1\nk=1\n\n[B]\n"},
      {"last line without an end", "A", "k", "1", "[A]\nx=1", "[A]\nx=1\nk=1\n"},
      {"new section", "Data Disks", "5", "a,b", "[A]\nx=1\n", "[A]\nx=1\n\n[Data Disks]\n5=a,b\n"},
      {"new file", "A", "k", "1", "", "[A]\r\nk=1\r\n"},
  };
  for (const auto& c : cases) {
    TIniText text(c.Before);
    text.Set(c.Section, c.Key, c.Value);
    EXPECT_EQ(text.GetText(), c.After) << c.What;
    EXPECT_EQ(text.Get(c.Section, c.Key), c.Value) << c.What;
  }
}

TEST(IniText, GivesEveryValueBackAsItWasSet) {
  for (const char* value : {"\"Arial\",10,700,Italic", "\"Slim\"", " YOU ", "a=b;c", "C:\\x", "", "'"}) {
    TIniText text("[A]\nk=\n");
    text.Set("A", "k", value);
    EXPECT_EQ(TIniText(text.GetText()).Get("A", "k"), value);
  }
  TIniText text;
  text.Set("A", "k", "1\r\n[B]");
  EXPECT_THAT(text.GetKeys("B"), ElementsAre());
}

TEST(IniText, ListsAndRemovesKeys) {
  TIniText text("x=0\n[A]\n; c=1\nb=1\nno key\n a = 2\n[B]\nc=3\n");
  EXPECT_THAT(text.GetKeys("a"), ElementsAre("b", "a"));
  text.Remove("A", "B");
  text.Remove("A", "c");
  EXPECT_EQ(text.GetText(), "x=0\n[A]\n; c=1\nno key\n a = 2\n[B]\nc=3\n");
  EXPECT_EQ(text.Get("A", "b"), std::nullopt);
}

TEST(IniFile, ThatCantBeReadIsNotReplaced) {
  TTestFolder home;
  setenv("YOLT_HOME", home.GetPath().c_str(), 1);
  home.Put("Data/Config Files/x.ini/y", "");
  const auto change = [](TIniText& text) { text.Set("A", "k", "1"); };
  EXPECT_THROW(ChangeIniFile(GetDataFolder() / "Config Files/X.INI", change), EFileError);
  ChangeIniFile(GetDataFolder() / "config files/New.INI", change);
  EXPECT_EQ(home.GetContent()["Data/Config Files/New.INI"], "[A]\r\nk=1\r\n");
}

}  // namespace platform
