#pragma once

#include "storage/files/Ids.h"
#include "storage/settings/Colors.h"

namespace reports {

using storage::TColor;

// The family's colors that can be read on paper.
inline constexpr TColor Ink = storage::MakeColor(27, 43, 37);
inline constexpr TColor Blue = storage::MakeColor(28, 79, 130);   // visitors, batting
inline constexpr TColor Red = storage::MakeColor(163, 43, 44);    // the home team, pitching
inline constexpr TColor Green = storage::MakeColor(43, 110, 76);  // fielding
inline constexpr TColor Gray = storage::MakeColor(64, 64, 64);    // figures that rest on an incomplete record

constexpr TColor GetTeamColor(storage::TSide side) {
  return side == storage::TSide::Visitors ? Blue : Red;
}

// Grounds, and what is written on the dark ones.
inline constexpr TColor Paper = storage::MakeColor(255, 253, 247);
inline constexpr TColor Board = storage::MakeColor(16, 34, 28);
inline constexpr TColor Chalk = storage::MakeColor(251, 246, 230);

// On the board.
inline constexpr TColor Sky = storage::MakeColor(143, 211, 242);     // visitors
inline constexpr TColor Coral = storage::MakeColor(255, 163, 140);   // the home team
inline constexpr TColor Sage = storage::MakeColor(180, 223, 166);    // plays
inline constexpr TColor Amber = storage::MakeColor(242, 194, 87);    // headings
inline constexpr TColor Silver = storage::MakeColor(169, 184, 176);  // what is said between plays

}  // namespace reports
