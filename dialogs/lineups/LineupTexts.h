#pragma once

#include <optional>
#include <string>
#include <vector>

#include "dialogs/lineups/LineupColors.h"

namespace engine {
class TLineupCard;
}  // namespace engine

namespace storage {
class TLineup;
class TPlayer;
struct TPlayerStatus;
}  // namespace storage

// What the lines of the lineup dialogs say. No window is needed to know it.
namespace dialogs {

struct RLineText {
  int Column;
  std::string Text;
  std::optional<TLineupColor> Color;  // none: that of the line

  bool operator==(const RLineText&) const = default;
};
using TLineTexts = std::vector<RLineText>;  // by column

// Rosters begin with the same columns. A player's status stands in place of his ratings.
namespace RosterColumn {
enum : int { Condition, Name, Status };
}  // namespace RosterColumn
namespace PlayersColumn {
enum : int { Position = RosterColumn::Status, Fielding, Bats, Speed };
}  // namespace PlayersColumn
namespace PitchersColumn {
enum : int { Throws = RosterColumn::Status, Grade, Relief, Control, GamesStarted };
}  // namespace PitchersColumn
namespace BattingColumn {
enum : int { Number, Mark, Name, Position, Bats, Infield, Defense, Status };
}  // namespace BattingColumn

TLineTexts GetPlayerRatings(const storage::TPlayer& player);
TLineTexts GetPitcherRatings(const storage::TPlayer& player);

struct RRosterDisplay {
  bool DisplayAIM = false;  // a letter for the player's condition before his name
  bool DisplayStatus = false;
  bool DisplayAIMExtended = false;   // his condition as a word
  bool DisplayNotAvailable = false;  // in another color if he is in the lineup already, or can't be
};
TLineTexts GetRosterTexts(const storage::TPlayer& player, const storage::TPlayerStatus* status,
                          const RRosterDisplay& display, const TLineTexts& ratings);

// `status` is what the dialog has to say of the player in the slot. An empty slot has an empty name.
TLineTexts GetBattingTexts(const engine::TLineupCard& card, int slot, const std::string& status);

std::string GetConditionText(const storage::TPlayerStatus& status);  // only of those who should rest

// A saved lineup: its name, and below it who pitches and what else is of note.
struct RLineupTexts {
  std::string Name, Description;
};
RLineupTexts GetLineupTexts(const storage::TLineup& lineup, const engine::TLineupCard* card);

}  // namespace dialogs
