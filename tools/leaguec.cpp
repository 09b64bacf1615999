#include <cstdlib>
#include <filesystem>
#include <iostream>

#include "platform/Installation.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/settings/InstalledDisks.h"
#include "tools/league/Distribution.h"
#include "tools/league/LeagueMaker.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* DiskName = "Halcyon";
constexpr const char* SeasonDisks = "Season Disks";  // from which data disks can be installed

// The disk is made in a separate home, and moves into the installation when it is complete.
void Install(const fs::path& texts, const fs::path& installation) {
  const fs::path home = fs::absolute(installation) / "league.tmp";
  fs::remove_all(home);
  setenv("YOLT_HOME", home.c_str(), 1);
  fs::create_directories(platform::GetDataFolder());
  fs::create_directory_symlink(fs::absolute(installation) / "Managers", platform::GetDataFolder() / "Managers");
  storage::TDataDisk disk(platform::GetDataFolder(), DiskName);
  disk.SetProfile(storage::FirstUserDisk, "Halcyon Baseball Union");
  starter::MakeLeague(disk, texts);
  storage::SaveDataDisk(disk);
  starter::WriteDistribution(disk, starter::SeasonYear, home / SeasonDisks / DiskName);

  for (const fs::path& folder : {disk.GetFolder(), home / SeasonDisks}) {
    const fs::path installed = installation / folder.filename();
    fs::remove_all(installed);
    fs::rename(folder, installed);
  }
  fs::remove_all(home);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "leaguec TEXTS INSTALLATION   makes the starter league from the texts of a folder\n";
    return 2;
  }
  try {
    Install(arguments[1], arguments[2]);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
