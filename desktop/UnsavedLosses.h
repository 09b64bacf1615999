#pragma once

#include "desktop/MessageBoxes.h"
#include "storage/teams/DataDisk.h"

namespace desktop {

// One to a line; a long list is cut, so that a box with it stays on the screen.
QString ListInBox(QStringList lines);

// As the other AskToSave, for a data disk. What the user has deleted there is named, and then no hasty Return saves it.
TUnsaved AskToSaveDisk(QWidget* window, const QString& caption, const QString& question,
                       const storage::TDataDisk& disk);

// Before a save that the user didn't choose: what he has deleted since the last one could still be brought back. False:
// he would rather not save. Without losses nothing is asked.
bool MaySaveLosses(QWidget* window, const storage::TDataDisk& disk);

}  // namespace desktop
