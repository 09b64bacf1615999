#pragma once

#include <filesystem>

namespace platform {

// The folder that holds what this user's programs share: the lock, their sockets, and the file that names the two
// installation folders. YOLT_HOME names another one, so that two installations don't meet.
std::filesystem::path GetHomeFolder();

// The two folders of the installation. Section "Folders" of Installation.ini in the home folder may name others with
// the keys "DataDiskFolder" and "ProgramFolder".
std::filesystem::path GetDataFolder();      // data disks, settings, managers, ballparks, sounds
std::filesystem::path GetProgramsFolder();  // the programs and their tables: the running program's folder

// From now on, this process uses another data folder. Empty: the installation's again.
void UseDataFolder(const std::filesystem::path& folder);

}  // namespace platform
