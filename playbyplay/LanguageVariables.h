#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "playbyplay/MessageParser.h"

namespace playbyplay {

// What a parameter of a language variable says.
enum class TKeyword : std::uint8_t {
  None,
  PersonName,      // a TPersonName
  TeamName,        // a TTeamName
  Stress,          // NOSTRESS or EXCITED: without effect
  TeamSide,        // an engine::TSideSelector
  PlayerIdentity,  // an engine::TPlayerIdentity; must be given, like the next one and a statistic
  PlayerStat,      // an index of engine::PlayerStats
  NumberForm,      // a TNumberForm
  WFNoun,          // a TPositionForm
  Number,
  StatAID,  // the name of a statistic
};

// What the keywords of messages choose between.
enum class TPersonName { First, Last, Nickname, Both };
enum class TTeamName { City, Name, Member, Full };
enum class TNumberForm {
  Cardinal,
  Ordinal,
  Adverbial,
  Average,  // in thousandths
  Digit2,   // in hundredths
  InningsPitched,
  SeasonInningsPitched,  // both in outs
  GamesBehind,           // in half games
};
enum class TPositionForm { VerbClause, Noun };

enum class TLanguageVariable : std::uint8_t {
  Batter,
  OnFirst,
  OnSecond,
  OnThird,
  OnDeck,
  Pitcher,
  Catcher,
  FirstBase,
  SecondBase,
  ThirdBase,
  Shortstop,
  LeftField,
  CenterField,
  RightField,
  DesignatedHitter,
  Replaced,
  Substitute,
  Manager,
  Loser,
  Winner,
  Saver,
  Team,
  OffenseDecides,
  DefenseDecides,
  StatusCount,
  BattingSlot,
  ReplacedPosition,
  NewPosition,
  Base,
  Inning,
  InningsPlayed,
  NextInning,
  PreviousInning,
  HalfInning,
  NextHalf,
  Score,
  Lead,
  BaseSituation,
  OutSituation,
  PlayerGameStat,
  PlayerSeasonStat,
  PlayerCurrentStat,
  TeamGameStat,
  TeamInningStat,
  DaysPerformance,
  RunsHitsErrors,
  PlayerStatistic,
  PlayerRank,
  TeamStatistic,
  TeamRank
};

// The language variables, each with its parameters in their order. The file of announcer symbols numbers them under
// their names with an underscore before; a number that two share means the first of them here.
struct RLanguageVariable {
  TLanguageVariable Id;
  std::string_view Name;
  std::array<TKeyword, 5> Parameters{};
};
namespace language {
using enum TKeyword;
using enum TLanguageVariable;
inline constexpr RLanguageVariable Variables[] = {
    {Batter, "0", {PersonName, Stress}},
    {OnFirst, "1", {PersonName, Stress}},
    {OnSecond, "2", {PersonName, Stress}},
    {OnThird, "3", {PersonName, Stress}},
    {OnDeck, "ONDECK", {PersonName, TeamSide, Number}},
    {Pitcher, "P", {PersonName, TeamSide, Stress}},
    {Catcher, "C", {PersonName, Stress}},
    {FirstBase, "1B", {PersonName, Stress}},
    {SecondBase, "2B", {PersonName, Stress}},
    {ThirdBase, "3B", {PersonName, Stress}},
    {Shortstop, "SS", {PersonName, Stress}},
    {LeftField, "LF", {PersonName, Stress}},
    {CenterField, "CF", {PersonName, Stress}},
    {RightField, "RF", {PersonName, Stress}},
    {DesignatedHitter, "DH", {PersonName, Stress}},
    {Replaced, "RPL", {PersonName}},
    {Substitute, "SUB", {PersonName}},
    {Manager, "MGR", {PersonName, TeamSide}},
    {Loser, "LOSER", {PersonName}},
    {Winner, "WINNER", {PersonName}},
    {Saver, "SAVER", {PersonName}},
    {Team, "TEAM", {TeamName, TeamSide}},
    {OffenseDecides, "O", {}},
    {DefenseDecides, "D", {}},
    {StatusCount, "I", {}},
    {BattingSlot, "OFFPOSITION", {TeamSide, PlayerIdentity, NumberForm}},
    {ReplacedPosition, "RDEF", {WFNoun}},
    {NewPosition, "SDEF", {WFNoun}},
    {Base, "BASE", {}},
    {Inning, "INNING", {NumberForm}},
    {InningsPlayed, "INNINGSPLAYED", {}},
    {NextInning, "NEXTINNING", {NumberForm}},
    {PreviousInning, "INNINGPREVIOUS", {NumberForm}},
    {HalfInning, "HALFINNING", {}},
    {NextHalf, "NEXTHALF", {}},
    {Score, "SCORE", {}},
    {Lead, "LEAD", {}},
    {BaseSituation, "BASESITUATION", {}},
    {OutSituation, "OUTSITUATION", {}},
    {PlayerGameStat, "INGAME", {TeamSide, PlayerIdentity, PlayerStat, NumberForm, Number}},
    {PlayerSeasonStat, "STD", {TeamSide, PlayerIdentity, PlayerStat, NumberForm, Number}},
    {PlayerCurrentStat, "TTD", {TeamSide, PlayerIdentity, PlayerStat, NumberForm, Number}},
    {TeamGameStat, "TEAM_INGAME", {TeamSide, PlayerStat, NumberForm, Number}},
    {TeamInningStat, "TEAM_ININNING", {TeamSide, PlayerStat, NumberForm, Number}},
    {DaysPerformance, "DAYSPERFORMANCE", {TeamSide, PlayerIdentity}},
    {RunsHitsErrors, "RUNSHITSERRORS", {}},
    {PlayerStatistic, "PSSTD", {TeamSide, PlayerIdentity, StatAID, NumberForm, Number}},
    {PlayerRank, "PSLBR", {TeamSide, PlayerIdentity, StatAID}},
    {TeamStatistic, "TMSTD", {TeamSide, StatAID, NumberForm, Number}},
    {TeamRank, "TMLBR", {TeamSide, None, StatAID, NumberForm}},
};
}  // namespace language
using language::Variables;

// The variables of number phrases: each says the digit at one position of a number, counted from 1. Its six positions
// are those of hundred thousands to ones; a point and two decimals follow. `Place` chooses the phrase.
struct RNumberVariable {
  std::string_view Name;
  std::size_t Position;
  int Place;
};
inline constexpr RNumberVariable NumberVariables[] = {{"mtan00000N", 6, 7}, {"mtan00001N", 6, 6}, {"mtan0000N0", 5, 5},
                                                      {"mtan000N00", 4, 4}, {"mtan00N000", 3, 3}, {"mtan01N000", 3, 2},
                                                      {"mtan0N0000", 2, 1}, {"mtanXp0N", 9, 9},   {"mtanXpN0", 8, 8}};

const RLanguageVariable* FindVariable(std::string_view name);  // in any letter case

// What the parameter says; none when it is absent. One that is of the wrong kind or says nothing known throws, but an
// unknown side of TeamSide is as good as none.
std::optional<int> ReadKeyword(const TMSGComponent& variable, std::size_t index, TKeyword keyword);

}  // namespace playbyplay
