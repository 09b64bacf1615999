#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "storage/settings/InstalledDisks.h"

namespace storage {

class TBaseballProfile;

// What a folder offers to install. A registered disk is known by its files and brings its own name; any other season
// becomes a disk of the user's own.
struct RInstallOffer {
  enum class TState { NoDataDisk, Installed, Installable };

  TState InstallState = TState::NoDataDisk;
  std::filesystem::path SourceFolder;
  RSeasonSource Season{};
  std::optional<TDDProfile> MatchedProfile;  // of a registered disk
  std::string Folder, Description;           // the user may change those of his own disks
};

// Looks at a folder and changes nothing.
RInstallOffer EvaluateFolder(TBaseballProfile& settings, const std::filesystem::path& folder);

// Why a disk can't be installed under this name; nothing when it can.
std::optional<std::string> ValidateFolderName(const TBaseballProfile& settings, std::string_view name);

// Installs the disk: all of it, or nothing when it throws.
void InstallDataDisk(TBaseballProfile& settings, const RInstallOffer& offer);

}  // namespace storage
