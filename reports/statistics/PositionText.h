#pragma once

#include <string>

namespace statistics {

// Positions of the field as TPosition numbers them, and two that only texts and statistics know. Below 0 stands for a
// player without a position.
constexpr int Outfield = 11;
constexpr int SeveralPositions = 12;

enum class TPositionForm { Short, Name, Player, Players };

struct RPositionTextOptions {
  bool WithPreposition = false;  // "at First Base"
  bool WithTotal = false;        // "First Basemen Total"
};

std::string GetPositionText(int position, TPositionForm form, RPositionTextOptions options = {});

// By a card's position, where 7 stands for the whole outfield.
std::string GetCardPositionText(int position, TPositionForm form);

// "&6 Shortstop": a line of a menu of positions, where 0 stands for the designated hitter. Empty outside 1 to 10.
std::string GetPositionMenuCaption(int position);

}  // namespace statistics
