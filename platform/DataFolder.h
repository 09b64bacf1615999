#pragma once

#include <optional>
#include <string>

namespace platform {

// Creates the user's data folder on the first start, from the files beside the programs. After a new build it updates
// the files that the user hasn't changed: managers, ballparks and sounds. Data disks and settings are never updated.
// Ballparks' pictures stay with the programs; one with the same name in the data folder is used instead. If nothing is
// new, all this takes only a moment.
//
// Files that no program can start without are installed again if they are missing or empty. A file that is read-only or
// doesn't fit on the disk is left out, alone or with the files that belong to it, and tried again at the next start.
// Only the first start throws if a file is refused. Returns a message for the user about refused files, once.
std::optional<std::string> PrepareDataFolder();

}  // namespace platform
