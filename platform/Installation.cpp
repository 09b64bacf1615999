#include "platform/Installation.h"

#include <cstdlib>

#include "platform/IniFile.h"

namespace fs = std::filesystem;

namespace platform {

namespace {

fs::path ChosenDataFolder;

// The folder that a variable of the environment names; when it names none, one in the user's own folder.
fs::path GetUserFolder(const char* variable, const char* usual) {
  if (const char* folder = std::getenv(variable); folder && *folder) return folder;
  const char* home = std::getenv("HOME");
  return fs::path(home ? home : "/") / usual;
}

bool HasOwnHome() {
  const char* home = std::getenv("YOLT_HOME");
  return home && *home;
}

fs::path GetFolder(const char* key, const fs::path& usual) {
  const auto folder = ReadIniFile(GetHomeFolder() / "Installation.ini").Get("Folders", key);
  return folder && !folder->empty() ? fs::path(*folder) : usual;
}

}  // namespace

fs::path GetHomeFolder() {
  return HasOwnHome() ? fs::path(std::getenv("YOLT_HOME")) : GetUserFolder("XDG_CONFIG_HOME", ".config") / "yolt";
}

void UseDataFolder(const fs::path& folder) {
  ChosenDataFolder = folder;
}

fs::path GetDataFolder() {
  if (!ChosenDataFolder.empty()) return ChosenDataFolder;
  return GetFolder("DataDiskFolder",
                   HasOwnHome() ? GetHomeFolder() / "Data" : GetUserFolder("XDG_DATA_HOME", ".local/share") / "yolt");
}

fs::path GetProgramsFolder() {
  return GetFolder("ProgramFolder", fs::read_symlink("/proc/self/exe").parent_path());
}

}  // namespace platform
