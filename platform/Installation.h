#pragma once

#include <filesystem>

namespace platform {

// The folder that holds what this user's programs share: the lock, their sockets, and the file that names the two
// installation folders. YOLT_HOME names another one, so that two installations don't meet.
std::filesystem::path GetHomeFolder();

std::filesystem::path GetDataFolder();  // data disks, settings, managers, ballparks, sounds

}  // namespace platform
