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
  PersonName,      // FIRST 0, LAST 1, NICKNAME 2, BOTH 3
  TeamName,        // CITY 0, NAME 1, MEMBER 2, FULL 3
  Stress,          // NOSTRESS 0, EXCITED 1: without effect
  TeamSide,        // an engine::TSideSelector
  PlayerIdentity,  // an engine::TPlayerIdentity; must be given, like the next one and a statistic
  PlayerStat,      // an index of engine::PlayerStats
  NumberForm,      // CARDINAL 0 to GAMESBEHIND 7
  WFNoun,          // a position as VERBCLAUSE 0 or NOUN 1
  Number,
  StatAID,  // the name of a statistic
};

// The language variables, each with its parameters in their order. The file of announcer symbols numbers them under
// their names with an underscore before; a number that two share means the first of them here.
struct RLanguageVariable {
  std::string_view Name;
  std::array<TKeyword, 5> Parameters{};
};
namespace language {
using enum TKeyword;
inline constexpr RLanguageVariable Variables[] = {
    {"0", {PersonName, Stress}},
    {"1", {PersonName, Stress}},
    {"2", {PersonName, Stress}},
    {"3", {PersonName, Stress}},
    {"ONDECK", {PersonName, TeamSide, Number}},
    {"P", {PersonName, TeamSide, Stress}},
    {"C", {PersonName, Stress}},
    {"1B", {PersonName, Stress}},
    {"2B", {PersonName, Stress}},
    {"3B", {PersonName, Stress}},
    {"SS", {PersonName, Stress}},
    {"LF", {PersonName, Stress}},
    {"CF", {PersonName, Stress}},
    {"RF", {PersonName, Stress}},
    {"DH", {PersonName, Stress}},
    {"RPL", {PersonName}},
    {"SUB", {PersonName}},
    {"MGR", {PersonName, TeamSide}},
    {"LOSER", {PersonName}},
    {"WINNER", {PersonName}},
    {"SAVER", {PersonName}},
    {"TEAM", {TeamName, TeamSide}},
    {"O", {}},
    {"D", {}},
    {"I", {}},
    {"OFFPOSITION", {TeamSide, PlayerIdentity, NumberForm}},
    {"RDEF", {WFNoun}},
    {"SDEF", {WFNoun}},
    {"BASE", {}},
    {"INNING", {NumberForm}},
    {"INNINGSPLAYED", {}},
    {"NEXTINNING", {NumberForm}},
    {"INNINGPREVIOUS", {NumberForm}},
    {"HALFINNING", {}},
    {"NEXTHALF", {}},
    {"SCORE", {}},
    {"LEAD", {}},
    {"BASESITUATION", {}},
    {"OUTSITUATION", {}},
    {"INGAME", {TeamSide, PlayerIdentity, PlayerStat, NumberForm, Number}},
    {"STD", {TeamSide, PlayerIdentity, PlayerStat, NumberForm, Number}},
    {"TTD", {TeamSide, PlayerIdentity, PlayerStat, NumberForm, Number}},
    {"TEAM_INGAME", {TeamSide, PlayerStat, NumberForm, Number}},
    {"TEAM_ININNING", {TeamSide, PlayerStat, NumberForm, Number}},
    {"DAYSPERFORMANCE", {TeamSide, PlayerIdentity}},
    {"RUNSHITSERRORS", {}},
    {"PSSTD", {TeamSide, PlayerIdentity, StatAID, NumberForm, Number}},
    {"PSLBR", {TeamSide, PlayerIdentity, StatAID}},
    {"TMSTD", {TeamSide, StatAID, NumberForm, Number}},
    {"TMLBR", {TeamSide, None, StatAID, NumberForm}},
};
}  // namespace language
using language::Variables;

// The variables of number phrases: each says the digit at one place.
inline constexpr std::string_view NumberVariables[] = {"mtan00000N", "mtan00001N", "mtan0000N0",
                                                       "mtan000N00", "mtan00N000", "mtan01N000",
                                                       "mtan0N0000", "mtanXp0N",   "mtanXpN0"};

const RLanguageVariable* FindVariable(std::string_view name);  // in any letter case

// What the parameter says; none when it is absent. One that is of the wrong kind or says nothing known throws, but an
// unknown side of TeamSide is as good as none.
std::optional<int> ReadKeyword(const TMSGComponent& variable, std::size_t index, TKeyword keyword);

}  // namespace playbyplay
