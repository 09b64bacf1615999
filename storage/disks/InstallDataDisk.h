#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "storage/settings/InstalledDisks.h"

namespace storage {

class TBaseballProfile;

// A season that can be installed from a folder. A registered disk is recognized by its files and has its own name; any
// other season becomes one of the user's own disks.
struct RInstallOffer {
  enum class TState { NoDataDisk, Installed, Installable };

  TState InstallState = TState::NoDataDisk;
  std::filesystem::path SourceFolder;
  RSeasonSource Season{};
  std::optional<TDDProfile> MatchedProfile;  // of a registered disk
  std::string Folder, Description;           // the user may change those of his own disks
};

// Examines a folder and changes nothing.
RInstallOffer EvaluateFolder(TBaseballProfile& settings, const std::filesystem::path& folder);

// Why a disk can't be installed under this name; nothing when it can.
std::optional<std::string> ValidateFolderName(const TBaseballProfile& settings, std::string_view name);

// Installs the disk. If it throws, nothing was installed.
void InstallDataDisk(TBaseballProfile& settings, const RInstallOffer& offer);

}  // namespace storage
