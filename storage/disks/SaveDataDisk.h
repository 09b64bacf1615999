#pragma once

#include <functional>

#include "storage/teams/Lineup.h"

namespace platform {
class TSave;
}  // namespace platform

namespace storage {

class TDataDisk;
class TTeam;

// What else belongs to the same action: other files, a line of the settings.
using TMoreToSave = std::function<void(platform::TSave&)>;

// Writes everything that was changed on the disk: all of it, or nothing when it throws. Changes then stay marked, and
// can be saved once more. Changes by other programs meanwhile stay, too. Where both changed the same field of a player
// or a team, the same record of statistics or injuries, or the same file, or where it is gone, the error is a Conflict;
// the only way out is to read the files again.
void SaveDataDisk(TDataDisk& disk, const TMoreToSave& more = {});

// Changes a team's lineups in memory and in their file, or neither. All other changes on the disk stay unsaved.
// After a conflict the team has the lineups that the other program saved.
void ChangeSavedLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change);

}  // namespace storage
