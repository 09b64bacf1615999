#pragma once

#include <optional>
#include <string>
#include <vector>

#include "storage/teams/Lineup.h"

namespace engine {
class TLineupCard;
struct RSeriesLineups;
}  // namespace engine

// What a team plays a series with: lineups game by game. In its rotation a temporary lineup stands for a pitcher.
namespace dialogs {

inline constexpr const char* RotationCaption = "Rotation";
inline constexpr const char* VsRightCaption = "Lineups vs Right Handers";
inline constexpr const char* VsLeftCaption = "Lineups vs Left Handers";

storage::TLineup MakePitcherLineup(storage::TPlayerId pitcher, bool usesDH);

// Whether all its players belong to the card's team.
bool IsLineupForTeam(const storage::TLineup& lineup, const engine::TLineupCard& card);

struct RSeriesList {
  std::vector<storage::TLineup> Lineups;
  std::vector<std::string> Removed;  // a line for each of the others: which it is, and why
};
// The entries as their saved lineups are now. Removed are those whose lineup or players are gone, and those without the
// designated hitter that the card's rules have.
RSeriesList LoadSeriesList(const std::vector<std::optional<storage::TLineup>>& entries,
                           const std::vector<storage::TLineup>& saved, const engine::TLineupCard& card);

// Why a game of the series couldn't start under the card's rules, in words for the user. Empty: all of them can.
std::string FindSeriesProblem(const engine::RSeriesLineups& lineups, const engine::TLineupCard& card);

}  // namespace dialogs
