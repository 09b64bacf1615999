#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "migration/copying/DiskCheck.h"
#include "migration/copying/OldSettings.h"

namespace migration {

// The folders of an installation that things are copied to.
constexpr char ManagersFolder[] = "Managers", BallparksFolder[] = "BallParks", SettingsFolder[] = "Config Files";

// A data disk, a manager or a ballpark that can be copied.
struct ROffer {
  std::string File;      // its name in the old folder: "1987.WDD", "MGR12.DCT", "FL-DGENR.INI"
  std::string Text;      // what the user knows it by
  bool IsThere = false;  // the installation has it, or another of that name, already
};

struct ROffers {
  std::vector<ROffer> Disks, Managers, Ballparks;
};

enum class TListMode { All, OnlyThoseInSettings };

// What the folder of an older installation holds. It is only read.
class TOldInstallation {
public:
  TOldInstallation(const std::filesystem::path& folder, TMigrationWatcher& watcher);  // looks for its settings
  void Search(TListMode mode, TMigrationWatcher& watcher);                            // for all else

  const std::filesystem::path& GetFolder() const { return FFolder; }
  bool IsIn(const std::filesystem::path& destination) const;  // it is no other installation
  const std::optional<TOldSettings>& GetSettings() const { return FSettings; }
  ROffers GetOffers(const std::filesystem::path& destination) const;  // which may be empty: unknown
  const std::vector<RBadDisk>& GetBadDisks() const { return FBadDisks; }
  const std::vector<std::string>& GetBadManagers() const { return FBadManagers; }

private:
  void SearchDisks(TListMode mode, TMigrationWatcher& watcher);
  void SearchManagers(std::string& errors);
  void SearchBallparks(std::string& errors);

  std::filesystem::path FFolder;
  std::optional<TOldSettings> FSettings;
  ROffers FOffers;
  std::vector<RBadDisk> FBadDisks;
  std::vector<std::string> FBadManagers;
};

}  // namespace migration
