#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "migration/copying/Watcher.h"
#include "platform/IniFile.h"

namespace migration {

// What the old settings say of one data disk, in Windows-1252.
struct ROldDiskLine {
  static constexpr std::size_t DescriptionField = 2, FolderField = 3;

  std::optional<int> Key;           // none: it is no number
  std::vector<std::string> Fields;  // at least four

  const std::string& GetDescription() const { return Fields[DescriptionField]; }
  std::string GetText(std::string_view diskName) const;  // the line, but with the name as the folder spells it here
};

// The file QN_BB.ini of an older installation.
class TOldSettings {
public:
  // In "Windows" on the folder's drive, in the folder, or on top of the drive.
  static std::optional<TOldSettings> Find(const std::filesystem::path& folder, TMigrationWatcher& watcher);

  const std::filesystem::path& GetDrive() const { return FDrive; }
  std::string GetValue(std::string_view section, std::string_view key) const;  // empty when there is none
  std::optional<ROldDiskLine> FindDisk(std::string_view folderName) const;     // the last line that names it

private:
  TOldSettings(platform::TIniText text, std::filesystem::path drive);

  platform::TIniText FText;
  std::filesystem::path FDrive;
  std::vector<ROldDiskLine> FDisks;
};

}  // namespace migration
