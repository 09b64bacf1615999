#pragma once

#include <functional>

#include "storage/teams/Lineup.h"

namespace storage {

class TDataDisk;
class TTeam;

// Writes everything that was changed on the disk: all of it, or nothing when it throws. Changes then stay marked, and
// can be saved once more. What other programs have changed meanwhile stays, too; where both changed the same roster,
// lineups or order of players, it throws.
void SaveDataDisk(TDataDisk& disk);

// Changes a team's lineups in memory and in their file, or neither. All other changes on the disk stay unsaved.
void ChangeSavedLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change);

}  // namespace storage
