#pragma once

#include <string>

#include "league/season/play/LeagueState.h"

namespace season {

struct tDDNameTransObject {
  std::string Name = "U-LGNAME";
  std::string Description = "League Play Season";
};

// Throws, with a message for the user, unless a new data disk can have this name.
void CheckNewDiskName(const std::string& name);

// A new data disk with the players of the current organization's, and a copy of that organization before its first
// game, set to league play. The copy becomes the current one. When it throws, nothing of the disk is left.
void CreateLeaguePlayOrgDisk(TLeagueState& state, storage::TBaseballProfile& profile, const tDDNameTransObject& names);

}  // namespace season
