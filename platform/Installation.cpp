#include "platform/Installation.h"

#include <cstdlib>

namespace fs = std::filesystem;

namespace platform {

namespace {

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

}  // namespace

fs::path GetHomeFolder() {
  return HasOwnHome() ? fs::path(std::getenv("YOLT_HOME")) : GetUserFolder("XDG_CONFIG_HOME", ".config") / "yolt";
}

fs::path GetDataFolder() {
  return HasOwnHome() ? GetHomeFolder() / "Data" : GetUserFolder("XDG_DATA_HOME", ".local/share") / "yolt";
}

}  // namespace platform
