#pragma once

#include <cstdint>

namespace statistics {

// What a report, a leader board or the announcer can ask about a player, a team or a game. The numbers are fixed:
// compiled play tables and settings carry them.
enum class TStatId : std::uint16_t {
  None = 0,
#define STATISTIC(number, id, ...) id = number,
#define COLUMN(number, id, ...) id = number,
#include "reports/statistics/Statistics.inc"
  // Columns of draft reports, which bring the headings themselves.
  colScoutName = 790,
  colGeneralManager,
  colOriginalTeam,
  colTeamId,
};

constexpr int ToInt(TStatId id) {
  return static_cast<int>(id);
}

// Where the figures come from.
enum class TStatSource : std::uint8_t {
  sdsNONE,
  sdsYolt,      // the player's card
  sdsDD,        // the season his card was made from, as the data disk tells it
  sdsQD,        // the league's season
  sdsGM,        // the game being played
  sdsNOW,       // the league's season and this game
  sdsEXTERNAL,  // none of its own
};

// Two parameters with a meaning of their own.
constexpr int ExtraInnings = 10;  // as an inning: the tenth and all later ones
constexpr int PerPlayer = -1;     // asks a totals row for the average of its players instead of their sum

// A question to a row of a report.
struct TStatDef {
  TStatSource Source = TStatSource::sdsNONE;
  TStatId Id = TStatId::None;
  int Param = 0;  // a fielding position, an inning, a team's or a division's number
};

}  // namespace statistics
