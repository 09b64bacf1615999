#pragma once

#include "desktop/MessageBoxes.h"
#include "storage/teams/DataDisk.h"

namespace desktop {

// One item per line. A long list is cut, so that its box fits on the screen.
QString ListInBox(QStringList lines);

// Like AskToSave, but names what the user has deleted on the disk. Then a hasty Return saves nothing.
TUnsaved AskToSaveDisk(QWidget* window, const QString& caption, const QString& question,
                       const storage::TDataDisk& disk);

// Call it before a save that the user didn't ask for: until then he can undo his deletions. Returns false if he would
// rather not save. If he has deleted nothing, it doesn't ask.
bool MaySaveLosses(QWidget* window, const storage::TDataDisk& disk);

}  // namespace desktop
