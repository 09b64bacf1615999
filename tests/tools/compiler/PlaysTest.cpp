#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <string>
#include <string_view>

#include "tests/platform/TestFolder.h"
#include "tools/compiler/Dump.h"
#include "tools/compiler/PlayFiles.h"

namespace compiler {
namespace {

using testing::HasSubstr;

// Every play is a strikeout.
constexpr std::string_view AllStrikeouts = R"(
symbol BlankLine "{line}"
symbol UnitPause "{pause}"
symbol BattedBall "{bat}"
symbol AHalf "a half"
symbol AndAHalf "and a half"
block fan
 say "&0 fans."
 strikeout
 putout c at batter
end
table BOT * * * * = fan
table ROT * * * * = fan
table InitialOT * * = fan
)";

// An installation made from these plays.
class TCompiled {
public:
  explicit TCompiled(std::string_view plays, std::string_view lock = "") {
    FFolder.Put("common.play", AllStrikeouts);
    FFolder.Put("x.play", plays);
    if (!lock.empty()) FFolder.Put("messages.lock", lock);
    const TPlays compiled({FFolder / "common.play", FFolder / "x.play"}, FFolder.GetPath());
    compiled.WriteInstallation(FFolder.GetPath());
    compiled.SaveLocks(FFolder.GetPath());
  }
  std::string Print(std::string_view name) const { return Dump(LoadInstalledTables(FFolder.GetPath()), name); }

  std::string ReadLock() const { return FFolder.GetContent().at("messages.lock"); }

private:
  platform::TTestFolder FFolder;
};

TEST(Plays, AreWhatTheirSourceSays) {
  const TCompiled compiled(R"(
words at 7
 "left" "center"
map cover ss:2b 2b:ss
message single
 "&0 singles to {at f}."
 "Base hit!"
block single(f, odds)
 say single
 hit 1
 if on 1 and not fast 1 or on 1 and outs 2
  move 1 to 2
 elif on 1
  move 1 to 3
 end
 if chance odds of 36
  speed offense batter 1 (odds + 1)
 end
 bases
 case second
  ask 2 default 1
  case home
   move 2 to home norbi
  case stop
   throw cover(ss) at 2
   case else
   case misplay
    wait 500
   end
  end
 case else
 end
 move batter to 1
end
table BOT swing first,second 8 * = single(lf, 9)
)");
  EXPECT_EQ(compiled.Print("single.7.9"), R"(block single.7.9 at 29
0 choose 2 -> 12
4 message 7 "&0 singles to left."
9 skip -> 17
12 message 8 "Base hit!"
17 hit 1
19 there OFFENSE pON1ST -> 34
24 fast 1 -> 31
28 skip -> 34
31 skip -> 43
34 there OFFENSE pON1ST -> 49
39 outs 2 -> 49
43 move 1 2
46 skip -> 57
49 there OFFENSE pON1ST -> 57
54 move 1 3
57 chance 9 36 -> 69
64 speed OFFENSE pBATTER 1 10
69 bases -> 118 87 118 118 118 118 118
84 skip -> 118
87 ask 1 2 2 -> 99
93 move 2 4
96 skip -> 115
99 throw 2b 2 4 -> 109 112 109
109 skip -> 115
112 wait 500
115 skip -> 118
118 move 0 1
)");
}

// Each source has one fault; the checks name its line.
TEST(Plays, HaveOnlyThePartThatIsMeantForTheirValues) {
  const TCompiled compiled(R"(
block out(f)
 say "Out."
 if is f 1b,c
  putout f at batter
 else
  assist f
  putout 1b at batter
 end
end
table BOT swing * 8 * = out(c)
table BOT swing * 9 * = out(ss)
)");
  EXPECT_TRUE(compiled.Print("out.2").ends_with("\"Out.\"\n5 putout c 0\n")) << compiled.Print("out.2");
  EXPECT_TRUE(compiled.Print("out.6").ends_with("\"Out.\"\n5 assist ss\n7 putout 1b 0\n")) << compiled.Print("out.6");
}

TEST(Plays, AreRefusedWithFileAndLine) {
  const struct {
    std::string_view Source, Error;
  } cases[] = {
      {"blok x", "x.play:1: Expected is message, words, map, number, block, table, pitcher or symbol"},
      {"block x\n if on 1\n  return\n end\n", "x.play:1: The \"end\" that belongs to this line is missing."},
      {"block x\n if on 1\n  return\nend\nblock y\n walk\nend\n",
       "x.play:1: The \"end\" that belongs to this line is missing."},
      {"table BOT * 43 * * = fan", "x.play:1: There is no such situation."},
      {"table BOT * * 43 * = fan", "x.play:1: There is no such result."},
      {"table PCT * * * = 256", "x.play:1: 256 is too much for this table."},
      {"table SubOT 1 = fan(3)", "x.play:1: The block fan takes 0 values."},
      {"table SubOT 1 = x", "x.play:1: No block is called \"x\"."},
      {"table SubOT 1 = x\nblock x\n say \"Hi\n end", "x.play:3: The quotation mark at the end is missing."},
  };
  for (const auto& c : cases) {
    EXPECT_THAT([&] { TCompiled{c.Source}; }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(c.Error)))
        << c.Source;
  }
}

// The statements of a block that is played with a runner on second.
TEST(Plays, AreRefusedWhenAWayThroughThemGoesWrong) {
  const struct {
    std::string_view Statements, Error;
  } cases[] = {
      {"jump", "No statement is called \"jump\"."},
      {"on 1", "No statement is called \"on\"."},
      {"outs 2", "\"outs\" is a test: it belongs behind \"if\"."},
      {"if walk\nend", "No test is called \"walk\"."},
      {"return\n walk", "x.play:4: This line is never reached."},
      {"hit 5", "5 can't stand there."},
      {"putout 10 at batter", "10 can't stand there."},
      {"say \"&DNo throw.\"", "There is no variable &DNo."},
      {"say \"&0: out.\"", "begins its parameters, but there are none."},
      {"say \"A [word]\"", "This message can't be read from character 3 on."},
      {"say \"&TEAM(TOWN)\"", "SVC Invalid TeamName-Type"},
      {"goto b\nend\nmessage m\n \"Out.\"\n \"0123456789 0123456789 0123456789 0123456789 0123456789 &0 &0\"\n"
       "block b\n say m\n putout c at batter",
       "x.play:7: This is too long for a line."},
      {"say \"&1 runs.\"", "This names a player who isn't there."},
      {"move batter to 1", "The play ends here, and nothing was said."},
      {"putout c at batter", "The third out ends the play here, and nothing was said."},
      {"say \"So.\"", "The play ends here without an out, a batter on base or a turn that goes on."},
      {"goeson\n move batter to 1\n say \"So.\"", "The batter's turn goes on, but he has left the plate."},
      {"say \"So.\"\n putout c at 2\n goeson", "\"goeson\" belongs before the out"},
      {"move 3 to home", "Nobody is on base 3."},
      {"if chance 1 of 2\n move 2 to 3\n end\n move 2 to home", "Nobody is on base 2."},
      {"move batter to 2", "Somebody stands on base 2 already."},
      {"attempt 2", "\"attempt\" is a test"},
      {"wildthrow", "A wild throw needs an attempt at second or third before it."},
      {"throw lf at 2\n case else\n end", "Only the catcher and infielders can take a throw."},
      {"call asks\n end\n block asks\n ask 2 default 1\n case home\n case stop\n end",
       "A block that asks can only be reached by goto, not by call."},
      {"ask 9 default 1\n case home\n case stop\n end", "There is no decision 9."},
      {"ask 2 default 1\n case home\n end", "Decision 2 has 2 answers."},
  };
  for (const auto& c : cases) {
    const std::string source = "table BOT * second 8 * = x\nblock x\n" + std::string(c.Statements) + "\nend\n";
    EXPECT_THAT([&] { TCompiled{source}; }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(c.Error))) << source;
  }
}

TEST(Messages, KeepTheNumbersOfTheLockFile) {
  const TCompiled compiled("table MTAnnTeam 2 = \"new\"\ntable MTAnnTeam 3 = \"old\"", "9 \"old\"\n3 \"a half\"\n");
  EXPECT_THAT(compiled.ReadLock(), HasSubstr("\n3 \"a half\"\n9 \"old\"\n10 \""));
  EXPECT_THAT(compiled.ReadLock(), HasSubstr(" \"new\"\n"));
  EXPECT_THAT(
      [] { TCompiled("", "3 \"a half\"\n3 \"other\""); },
      testing::ThrowsMessage<std::runtime_error>(HasSubstr("messages.lock:2: Another message has this number.")));
}

}  // namespace
}  // namespace compiler
