#include <functional>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <map>
#include <string>

#include "tests/engine/TableFiles.h"

namespace engine {
namespace {

using testing::HasSubstr;

class TNoted : public platform::TNotices {
public:
  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override { Text += text; }
  bool Ask(std::string_view, std::string_view) override { return false; }
  std::string Text;
};

// Each element is its own place: 0, 1, 2 and so on.
TTableFiles GetGoodFiles() {
  TTableFiles files = MakeTableFiles(WithHeader("first", "\x3c\xca") + WithHeader("sixteen letters.", ""),
                                     [](auto&, int i) { return i; });
  files["B3KTMSG.MSG"] = "Strike!&0 walks.";
  files["B3KTMSG.MSX"] = ToText(RTextEntry{0, 0}) + ToText(RTextEntry{7, 9}) + ToText(RTextEntry{0, 7});
  files["B3KTNUM.MSG"] = "one";
  files["B3KTNUM.MSX"] = ToText(RTextEntry{0, 3});
  files["IDT.OBJ"] = std::string(143, '\1') + '\xfa';
  return files;
}

TTables LoadGoodFiles() {
  TNoted notices;
  return LoadTables(GetGoodFiles(), notices);
}

TEST(Tables, LeadFromASituationToItsElement) {
  const TTables tables = LoadGoodFiles();
  using enum TBaseSituation;
  using enum TOffensivePlay;
  using enum TFieldingGrade;
  const struct {
    std::string_view What;
    int Element, Expected;
  } cases[] = {
      {"a single with a runner on second", tables.GetBattingOutcomeBlock(SwingAway, Second, 8, Poor), 275},
      {"the same, bunting", tables.GetBattingOutcomeBlock(Bunt, Second, 8, Poor), 2 * 1008 + 275},
      {"a running result with hit and run", tables.GetRunningOutcomeBlock(HitAndRun, Third, 30, Good),
       720 + 3 * 90 + 29 * 3},
      {"an intentional walk", tables.GetInitialBlock(First, IntentionalWalk), 5},
      {"a steal", tables.GetInitialBlock(First, Steal), 6},
      {"a wild throw to third", tables.GetWildThrowBlock(3, First, 36), 72 + 71},
      {"half innings beyond the eleventh", tables.GetBeginHalfBlock(4, storage::TSide::Home, 15), 3 * 22 + 11 + 10},
      {"a leader of more than five runs", tables.GetUpNextBlock(9, Third), 3},
      {"two behind in the ninth", tables.GetStepsInBlock(First, -2, 9), 55 + 7 * 5 + 3},
      {"many runs in an inning", tables.GetScoringInInningBlock(0, 12), 5 * 8 + 7},
      {"the row of outs a poor pitcher gives away", tables.GetPitcherCardResult(Empty, 35, 1), (13 * 30) % 256},
      {"a number phrase", tables.GetNumberPhraseMessage(2, 1, 7, 5), 2 * 200 + 100 + 70 + 5},
      {"innings pitched beyond the table", tables.GetInningsPitchedMessage(40), 34},
      {"a result beyond the table", tables.GetFielderForResult(Empty, 99), 41},
  };
  for (const auto& c : cases) EXPECT_EQ(c.Element, c.Expected) << c.What;
  EXPECT_THROW(tables.GetScoringBlock(0, 5), std::out_of_range);
}

TEST(Tables, ChooseAmongTheWordingsByChance) {
  const TTables tables = LoadGoodFiles();
  platform::TRandom random(1);
  std::vector<int> found;
  for (int i = 0; i < 100; ++i) found.push_back(tables.GetScoreMessage(15, -2, random));
  EXPECT_THAT(found, testing::Each(testing::AllOf(testing::Ge(11 * 48), testing::Lt(11 * 48 + 4))));
  EXPECT_THAT(found, testing::Contains(11 * 48 + 3));
  EXPECT_EQ(tables.GetInjuryDuration(0, random), 0);
}

TEST(Tables, GiveBlocksAndTexts) {
  const TTables tables = LoadGoodFiles();
  const auto first = tables.LoadCodeBlock(0);
  ASSERT_TRUE(first);
  EXPECT_EQ(first->Name, "first");
  EXPECT_THAT(first->Code, testing::ElementsAre(0x3c, 0xca));
  EXPECT_EQ(tables.LoadCodeBlock(22)->Name, "sixteen letters.");
  EXPECT_FALSE(tables.LoadCodeBlock(-1));
  for (const int offset : {3, 41, 1000}) EXPECT_THROW(tables.LoadCodeBlock(offset), std::out_of_range) << offset;

  EXPECT_EQ(tables.ReadAnnouncerMessage(1), "&0 walks.");
  EXPECT_EQ(tables.ReadNumberPhraseText(0), "one");
  for (const int number : {-1, 0, 3}) EXPECT_EQ(tables.ReadAnnouncerMessage(number), "") << number;
}

TEST(Tables, AreRefusedWhenAFileIsMissingOrDamaged) {
  const int pct = GetLayout(TTable::InitialOT).GetFileSize();  // the second table begins there
  const struct {
    std::string_view File, Message;
    std::function<void(std::string&)> Damage;  // none: the file is missing
  } cases[] = {
      {"B3KTMSG.BLK", "(B3KTMSG.BLK) failed looking for", {}},
      {"B3KTNUM.MSG", "(B3KTNUM.MSG Open)", {}},
      {"B3KTMSG.MSG", "(MSSG Read)", [](std::string& file) { file.pop_back(); }},
      {"B3KTMSG.TBL", "(LoadTable(Size Mismatch) PCT)",
       [=](std::string& file) { file.insert(pct + 20, 1, 0), ++file[pct]; }},
      {"B3KTMSG.TBL", "(LoadTable PCT)", [=](std::string& file) { file[pct + 4] = 'X'; }},
      {"B3KTMSG.TBL", "(B3KTMSG.TBL ReadHDR)", [=](std::string& file) { file[pct] = file[pct + 1] = 0; }},
      {"B3KTMSG.TBL", "(B3KTMSG.TBL ReadHDR)", [](std::string& file) { file.pop_back(); }},
      {"B3KTMSG.TBL", "(LoadTable InitialOT)", [](std::string& file) { file.clear(); }},
      {"IDT.OBJ", "(IDT Read)", [](std::string& file) { file.pop_back(); }},
  };
  for (const auto& c : cases) {
    TTableFiles files = GetGoodFiles();
    if (c.Damage) {
      c.Damage(files[std::string(c.File)]);
    } else {
      files.erase(std::string(c.File));
    }
    TNoted notices;
    try {
      LoadTables(files, notices);
      ADD_FAILURE() << c.Message;
    } catch (const ETableFailure& error) {
      EXPECT_THAT(error.what(), HasSubstr(c.Message));
      EXPECT_THAT(error.what(), HasSubstr(c.File));
      EXPECT_NE(error.GetCode(), 0);
    }
  }
}

TEST(Tables, SkipOneThatNobodyKnows) {
  TTableFiles files = GetGoodFiles();
  files["B3KTMSG.TBL"] = WithHeader("Weather", "abc") + files["B3KTMSG.TBL"];
  TNoted notices;
  EXPECT_EQ(LoadTables(files, notices).GetSubBlock(8), 8);
  EXPECT_EQ(notices.Text, "Unrecognized table \"Weather\".");
}

}  // namespace
}  // namespace engine
