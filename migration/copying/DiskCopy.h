#pragma once

#include <filesystem>
#include <optional>

#include "migration/copying/OldSettings.h"
#include "platform/Handle.h"
#include "storage/settings/Profile.h"

namespace migration {

// One data disk on its way into an installation. It grows in a folder that no program takes for a disk, and gets its
// name and its line in the settings only when it is whole. Unless that happens, nothing of it stays.
class TDiskCopy {
public:
  explicit TDiskCopy(const std::filesystem::path& destination);  // clears away what killed copies have left there
  ~TDiskCopy();

  bool CopyFrom(const std::filesystem::path& disk, TMigrationWatcher& watcher);  // false: cancelled
  void Install(const std::string& folderName, const std::optional<ROldDiskLine>& line,
               storage::TGenericProfile& settings);

private:
  std::filesystem::path FFolder;  // empty once it is installed
  platform::THandle FInUse;       // tells other copies that this one lives
};

// Gives a disk's folder in the data folder its name there, and a line in the settings.
void InstallFolder(const std::filesystem::path& folder, const std::string& folderName,
                   const std::optional<ROldDiskLine>& line, storage::TGenericProfile& settings);

}  // namespace migration
