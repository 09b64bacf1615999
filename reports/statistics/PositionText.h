#pragma once

#include <string>

#include "storage/files/Ids.h"

namespace statistics {

// Positions of the field as TPosition numbers them, and two that only texts and statistics know. Below 0 stands for a
// player without a position.
constexpr int Outfield = 11;
constexpr int SeveralPositions = 12;

constexpr int CardOutfield = 7;  // a card has one position for the whole outfield, and it is its last

constexpr bool IsInfield(int position) {  // pitcher and catcher included
  return position >= ToInt(storage::TPosition::Pitcher) && position <= ToInt(storage::TPosition::Shortstop);
}
constexpr bool IsOutfield(int position) {
  return position >= ToInt(storage::TPosition::LeftField) && position <= ToInt(storage::TPosition::RightField);
}
constexpr bool IsFieldPosition(int position) {
  return IsInfield(position) || IsOutfield(position);
}
constexpr bool IsInLineup(int position) {
  return IsFieldPosition(position) || position == ToInt(storage::TPosition::DesignatedHitter);
}
constexpr bool IsOnCard(int position) {
  return IsInfield(position) || position == CardOutfield;
}

// As a set of positions, where bit p stands for position p. Outfield gives its three parts.
constexpr unsigned GetPositionBits(int position) {
  using enum storage::TPosition;
  if (position != Outfield) return 1u << position;
  return 1u << ToInt(LeftField) | 1u << ToInt(CenterField) | 1u << ToInt(RightField);
}

// The parameter that makes aidaPositionRatingText name a position. The parts of the outfield are 17 to 19 there,
// because 7 is the card's whole outfield.
constexpr int OutfieldPartOffset = 10;
constexpr int GetRatingParam(int position) {
  return IsOutfield(position) ? position + OutfieldPartOffset : position;
}

enum class TPositionForm { Short, Name, Player, Players };

std::string GetPositionText(int position, TPositionForm form);

std::string GetCardPositionText(int position, TPositionForm form);  // by a card's position

// "&6 Shortstop": a line of a menu of positions, where 0 stands for the designated hitter. Empty outside 1 to 10.
std::string GetPositionMenuCaption(int position);

}  // namespace statistics
