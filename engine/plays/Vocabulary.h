#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// The words with which instructions, messages and managers ask about a game. Their numbers are fixed; the names are
// those that messages use.

// Whose player or figure is meant.
enum class TSideSelector : std::uint8_t { Defense, Offense, Home, Visitors, Ahead, Behind, Announcer };
inline constexpr std::string_view SideSelectorNames[] = {"DEFENSE", "OFFENSE", "HOME",     "VISITOR",
                                                         "AHEAD",   "BEHIND",  "ANNOUNCER"};

// Which player of a side.
enum class TPlayerIdentity : std::uint8_t {
  OnDeck8 = 0,  // due eight batters from now, and so on to the next one
  OnDeck1 = 7,
  Batter = 8,
  OnFirst = 9,
  OnSecond = 10,
  OnThird = 11,
  Pitcher = 12,  // 12 to 21: at the positions 1 to 10
  DesignatedHitter = 21,
  Substitute = 22,
  Replaced = 23,
  SavingPitcher = 24,
  WinningPitcher = 25,
  LosingPitcher = 26,
  OnDeck9 = 27,  // the batter's place in the order
};
inline constexpr std::string_view PlayerIdentityNames[] = {
    "pONDECK8", "pONDECK7", "pONDECK6", "pONDECK5", "pONDECK4", "pONDECK3", "pONDECK2", "pONDECK1", "pBATTER", "pON1ST",
    "pON2ND",   "pON3RD",   "pP",       "pC",       "p1B",      "p2B",      "p3B",      "pSS",      "pLF",     "pCF",
    "pRF",      "pDH",      "pSUB",     "pRPL",     "pSAVER",   "pWINNER",  "pLOSER",   "pONDECK9"};

// How a value is compared with a constant.
enum class TComparison : std::uint8_t { Less, AtMost, Equal, AtLeast, Greater, Unequal };
inline constexpr std::string_view ComparisonNames[] = {"<", "<=", "=", ">=", ">", "<>"};

// Where a statistic comes from.
enum class TStatisticCategory : std::uint8_t { Season, InGame, Current, DataDisk };

// The statistics that have an index of their own, with the identifiers they stand for.
struct RPlayerStat {
  std::string_view Name;
  std::uint16_t Statistic;
};
inline constexpr RPlayerStat PlayerStats[] = {
    {"psnBB", 11},   {"psnSO", 10},    {"psnAB", 3},       {"psnH", 4},      {"psnPCG", 183}, {"psnD", 6},
    {"psnSOA", 60},  {"psnBA", 48},    {"psnHR", 8},       {"psnHRA", 626},  {"psnOBA", 49},  {"psnSB", 85},
    {"psnCS", 86},   {"psnSBP", 90},   {"psnRBI", 9},      {"psnPERA", 168}, {"psnPW", 141},  {"psnPL", 142},
    {"psnPS", 200},  {"psnPBB", 153},  {"psnPSO", 154},    {"psnPH", 147},   {"psnPER", 151}, {"psnPR", 150},
    {"psnPBF", 158}, {"psnE", 110},    {"psnOFFGAMES", 1}, {"psnPA", 17},    {"psnSLG", 50},  {"psnEBHITS", 19},
    {"psnT", 7},     {"psnBUNT", 64},  {"psnHBP", 12},     {"psnR", 5},      {"psnLOB", 405}, {"psnPGS", 236},
    {"psnPG", 146},  {"psnASB", 89},   {"psnSH", 13},      {"psnGIDP", 24},  {"psnPIP", 144}, {"psnPUER", 167},
    {"psnPHR", 152}, {"psnPPCT", 182}, {"psnPBB9", 178},   {"psnPSO9", 177},
};

}  // namespace engine
