#pragma once

#include <string>
#include <vector>

#include "engine/game/LineupCard.h"

// How a user's commands change a lineup card. Dialogs ask the card first whether a command is possible.
namespace dialogs {

using engine::TLineupCard;
using engine::TPosition;
using engine::TRosterIndex;

constexpr int OutfieldGroup = ToInt(TPosition::LeftField);  // its rating counts at all three positions

// The position of a player who takes over the slot: the slot's if he has a rating there, otherwise his own if it is
// free, otherwise none.
TPosition ChoosePosition(const TLineupCard& card, int slot, TRosterIndex player);

void InsertIntoOrder(TLineupCard& card, int slot);         // makes room: batters move down as far as an empty slot
void DeleteFromOrder(TLineupCard& card, int slot);         // those behind move up; the pitcher's tenth slot stays
void SwapSlots(TLineupCard& card, int first, int second);  // with their positions

bool NeedsChange(const TLineupCard& card, int slot);  // its player has no position or can't play

bool IsOrderEmpty(const TLineupCard& card);

// The slot to work on next: an empty one, or if there is none, one that needs a change. 0: all are fine.
int FindOpenSlot(const TLineupCard& card);

// A card that is complete but for the designated hitter gives him up.
bool GivesUpDH(const TLineupCard& card);
std::string GetMissingText(const TLineupCard& card);           // for the user, who has to fill it
std::string GetMissingPositionsText(const TLineupCard& card);  // "3B,LF"

// A line of the menu that gives the player in the slot another position.
struct RPositionChoice {
  TPosition Position;
  std::string Caption;
  bool IsPrimary = false;  // his own
};
std::vector<RPositionChoice> GetPositionChoices(const TLineupCard& card, int slot, engine::TPositionSet positions);

}  // namespace dialogs
