#pragma once

#include <functional>

#include "storage/teams/Lineup.h"

namespace platform {
class TSave;
}  // namespace platform

namespace storage {

class TDataDisk;
class TTeam;

// Adds anything else that belongs to the same step: other files, or a line of the settings.
using TMoreToSave = std::function<void(platform::TSave&)>;

// Writes everything that was changed on the disk. If it throws, nothing was written, and the changes stay marked, so
// you can try again. Changes by other programs are preserved. If both have changed the same field of a player or a
// team, the same record of statistics or injuries, or the same file, or if that is gone, the error is a Conflict: then
// you have to read the files again.
void SaveDataDisk(TDataDisk& disk, const TMoreToSave& more = {});

// Whether that would change any file. After OK in a dialog, a disk is marked though everything may be as it was.
bool HasChanges(TDataDisk& disk);

// Changes a team's lineups in memory and in their file, or neither. All other changes on the disk stay unsaved.
// After a conflict the team has the lineups that the other program saved.
void ChangeSavedLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change);

}  // namespace storage
