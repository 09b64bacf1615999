#pragma once

namespace storage {

class TDataDisk;

// Writes everything that was changed on the disk: all of it, or nothing when it throws. Changes then stay marked, and
// can be saved once more. What other programs have changed meanwhile stays, too; where both changed the same roster,
// lineups or order of players, it throws.
void SaveDataDisk(TDataDisk& disk);

}  // namespace storage
