#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "playbyplay/Announcer.h"
#include "playbyplay/PlayByPlay.h"
#include "playbyplay/SoundSources.h"
#include "tests/playbyplay/AnnouncedGame.h"

namespace playbyplay {
namespace {

using engine::TSide;
using engine::TTable;

// The visitors bat in the fourth, 9 to 10 behind, with a man on second. Player 10 is to bat for the man on second.
class TAnnouncedGame final : public engine::TPlayedGame {
public:
  explicit TAnnouncedGame(const engine::TTables& tables) : TPlayedGame(tables) {
    ChangeCard(TSide::Visitors, engine::Batter(0), [](auto& card) { card.FirstName = "Bo"; });
    Start({.Runners = {2}, .Inning = 4, .Lead = -1});
    FLastLineupChange = {engine::RLineupChange::TKind::Slot, TSide::Visitors, 3, engine::Substitute(1),
                         storage::TPosition::LeftField};
  }
};

// Messages that variables put in.
enum TPhrase { Nothing, Top, Bottom, Ahead, Wrong, Position, NewPosition, Times, Never, Once, Loop, PhraseCount };
const std::vector<std::string> Phrases = {"",
                                          "top of the &INNING(ORDINAL)",
                                          "bottom of the &INNING(ORDINAL)",
                                          "10 to 9",
                                          "?",
                                          "short",
                                          "left",
                                          "times",
                                          "never",
                                          "once",
                                          "&BASE"};

int GetPhrase(TTable table, int element) {
  switch (table) {
    case TTable::MTHalfInningAnn: return element / 3 == 3 * 2 ? Top : element / 3 == 3 * 2 + 1 ? Bottom : Wrong;
    case TTable::MTScoreAnnounce: return element / 4 == 10 * 12 + 9 ? Ahead : Wrong;
    case TTable::MTAnnPosNames: return element == 3 * 3 ? Position : element == 6 * 3 ? NewPosition : Wrong;
    case TTable::MTNounsAnnounce: return element == 3 ? Times : Wrong;
    case TTable::MTAdjectivesAnn: return element == 4 ? Never : element == 5 ? Once : Wrong;
    case TTable::MTAnnBaseNames: return Loop;
    default: return Nothing;
  }
}

struct RSpoken {
  RAnnouncement Line;
  std::vector<std::string> Errors;
};

RSpoken Say(const std::string& message, TSide side = TSide::None, const RNameIndexes* names = nullptr) {
  static const TAnnouncerSymbols symbols = LoadInstalledSymbols();
  std::vector<std::string> texts = Phrases;
  texts.push_back(message);
  const engine::TTables tables = MakeSpokenTables(texts, GetPhrase);
  TAnnouncedGame game(tables);
  engine::TTestNotices notices;
  platform::TRandom random(1);
  RAnnouncement line = BuildAnnouncerText({game, symbols, random, notices, names}, PhraseCount, side);
  return {line, notices.Texts};
}

TEST(Announcer, SpeaksEachVariableInItsOwnSlot) {
  RNameIndexes names;
  names.FirstNames.Insert("bo", 1);
  names.LastNames.Insert("player0", 2);
  names.LastNames.Insert("p.", 3);
  const RAnnouncement line = Say("&O&0(FIRST) &0(BOTH) &2(FIRST) &SCORE", TSide::None, &names).Line;
  std::vector<std::pair<int, int>> slots;
  for (const auto& variable : line.Speech.Items.at(0).Variables) {
    slots.emplace_back(0, 0);
    for (const auto& item : variable.value().Items) slots.back() = {item.Source, std::get<int>(item.Key)};
  }
  const decltype(slots) expected = {
      {0, 0}, {FirstNameSource, 1}, {LastNameSource, 2}, {LastNameSource, 3}, {MessageSource, Ahead}};
  EXPECT_EQ(slots, expected);
}

TEST(Announcer, FillsMessagesFromTheGame) {
  const struct {
    const char *Message, *Line;
  } cases[] = {
      {" &0 lines to &SS.", "Player0 lines to Player4."},
      {"&0(FIRST), &0(BOTH), &2(BOTH)", "Bo, Bo Player0, Player2"},
      {"&P pitches to &C, &ONDECK and &ONDECK(LAST,DEFENSE,2) wait",
       "Player15 pitches to Player0, Player1 and Player2 wait"},
      {"&P(LAST,OFFENSE), &P(LAST,SIDEWAYS)", "Player15, Player15"},
      {"&SUB for &RPL, now in &SDEF(NOUN), not &RDEF(NOUN)", "Player10 for Player2, now in left, not short"},
      {"&HALFINNING, &NEXTHALF, &INNING", "top of the 4th, bottom of the 4th, 4"},
      {"&INNINGPREVIOUS, &NEXTINNING(ORDINAL)", "3, 5th"},
      {"&SCORE, by &LEAD", "10 to 9, by 1"},
      {"&TEAM_INGAME(OFFENSE,psnR), &TEAM_INGAME(DEFENSE,psnR)", "9, 10"},
      {"&TEAM_ININNING(,psnR,CARDINAL,7)", "7"},
      {"&INGAME(,pBATTER,psnH,ADVERBIAL), &INGAME(,pBATTER,psnH,ADVERBIAL,1)", "never, once"},
      {"&PSLBR(,pBATTER,aidbHR)", ""},
      {"a & b", ""},
  };
  for (const auto& c : cases) {
    const RSpoken spoken = Say(c.Message);
    EXPECT_EQ(spoken.Line.Text, c.Line) << c.Message;
    EXPECT_THAT(spoken.Errors, testing::IsEmpty()) << c.Message;
  }
}

TEST(Announcer, WritesFiguresInTheirForm) {
  const struct {
    const char* Form;
    int Value;
    const char* Text;
  } cases[] = {
      {"CARDINAL", 1000000, ""},
      {"ORDINAL", 0, ""},
      {"ORDINAL", 112, "112th"},
      {"ADVERBIAL", 7, "7 times"},
      {"AVERAGE", 300, ".300"},
      {"AVERAGE", 1000, "1.000"},
      {"AVERAGE", 0, ".000"},
      {"DIGIT2", 345, "3.45"},
      {"DIGIT2", 50, "0.50"},
      {"DIGIT2", 0, "0.00"},
      {"GAMESBEHIND", 5, "2 and a half"},
      {"GAMESBEHIND", 1, "a half"},
      {"INNINGSPITCHED", 100, "33"},
  };
  for (const auto& c : cases) {
    const std::string message = "&STD(,pBATTER,psnH," + std::string(c.Form) + "," + std::to_string(c.Value) + ")";
    EXPECT_EQ(Say(message).Line.Text, c.Text) << message;
  }
}

TEST(Announcer, MarksWhatCannotBeFilled) {
  const struct {
    const char *Message, *Line, *Error;
  } cases[] = {
      {"&1 runs", "??pl runs", ""},
      {"&TEAM", "??tm", ""},
      {"&BATTER(LAST) runs", "??MSSGS(&BATTER(LAST)) runs", "SVC Undefined language variable \"&BATTER(LAST)\"."},
      {"&mtan00000N", "??MSSGS(&mtan00000N)", "SVC Unimplemented language variable &mtan00000N."},
      {"&ONDECK(LAST,OFFENSE,10)", "??MSSGS(&ONDECK(LAST,OFFENSE,10))",
       "SVC Invalid Number-Value \"10\". Min..Max=1..9"},
      {"To &BASE", "To ??MSSGS(&BASE)", "Message 10 leads back to itself."},
  };
  for (const auto& c : cases) {
    const RSpoken spoken = Say(c.Message);
    EXPECT_EQ(spoken.Line.Text, c.Line);
    if (*c.Error) {
      EXPECT_THAT(spoken.Errors, testing::ElementsAre(c.Error));
    } else {
      EXPECT_THAT(spoken.Errors, testing::IsEmpty());
    }
  }
}

// The tables of phrases end at 11 runs, at 5 at-bats and at 2 walks.
TEST(Announcer, TellsFiguresBeyondTheEndOfATable) {
  engine::TTestNotices notices;
  const engine::TTables tables = engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", notices);
  const TAnnouncerSymbols symbols = LoadInstalledSymbols();
  platform::TRandom random(1);
  engine::TPlayedGame game(tables);
  game.Start({.Lead = 4});
  game.EditLineupCard(TSide::Home).EditTeamStats().Totals.Runs = 13;
  storage::RPlayerGameRecord& batter = game.EditLineupCard(TSide::Visitors).EditRecord(engine::Batter(0));
  batter.AtBats = 6;
  batter.Hits[0] = 1;
  batter.Walks = 3;
  const auto say = [&](int message) { return BuildAnnouncerText({game, symbols, random, notices}, message).Text; };
  EXPECT_THAT(say(tables.GetScoreMessage(14, 13, random)), testing::HasSubstr("14 to 13"));
  EXPECT_EQ(say(tables.GetDaysPerformanceMessage(3, 1, 6, random)), "1 for 6 with 3 walks");
}

// He has no position that could be told.
TEST(Announcer, TellsOfANewDesignatedHitter) {
  engine::TTestNotices notices;
  const engine::TTables tables = engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", notices);
  const TAnnouncerSymbols symbols = LoadInstalledSymbols();
  platform::TRandom random(1);
  engine::TPlayedGame game(tables, 1, true);
  TPlayByPlay announcer({game, symbols, random, notices});
  game.SetObserver(&announcer);
  game.Start();
  const auto card = game.GetLineupCard(TSide::Home).Clone();
  card->AssignSlot(9, engine::Substitute(0), storage::TPosition::DesignatedHitter);
  game.ApplyLineupCard(*card, TSide::Home);
  EXPECT_THAT(announcer.GetLines().back().Text, testing::StartsWith("Player9 "));
  EXPECT_THAT(notices.Texts, testing::IsEmpty());
}

TEST(Announcer, TellsWhoseLineItIs) {
  EXPECT_EQ(Say("&0 waits").Line.Side, TSide::None);
  EXPECT_EQ(Say("&0 waits", TSide::Home).Line.Side, TSide::Home);
  EXPECT_FALSE(Say("&0 waits", TSide::Home).Line.IsDecision);
  EXPECT_EQ(Say("&D No throw.", TSide::Visitors).Line.Side, TSide::Home);
  const RAnnouncement line = Say("&O&2 stops").Line;
  EXPECT_EQ(line.Text, "Player2 stops");
  EXPECT_EQ(line.Side, TSide::Visitors);
  EXPECT_TRUE(line.IsDecision);
}

}  // namespace
}  // namespace playbyplay
