#pragma once

#include "dialogs/lineups/RosterListBox.h"

namespace dialogs {

inline void SelectPlayer(TRosterListBox& roster, storage::TRosterIndex player) {
  for (int line = 0; line < roster.GetPlayerCount() && roster.GetSelectedPlayer() != player; ++line) {
    roster.SelectLine(line);
  }
}

}  // namespace dialogs
