#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "platform/Files.h"
#include "platform/IniFile.h"

// Reading an older installation, which is other people's input: no link is followed, and nothing is opened that isn't
// a plain file. A failure throws an EFileError.
namespace migration {

// The most bytes that a file may have which is read whole.
constexpr std::uintmax_t WholeFileLimit = 256 << 20;

// The entry of that name in any letter case, of whatever kind. None, too, for a name that would leave the folder.
std::optional<std::filesystem::path> FindEntry(const std::filesystem::path& folder, std::string_view name);
std::optional<std::filesystem::path> FindPlainFile(const std::filesystem::path& folder, std::string_view name);
std::optional<std::filesystem::path> FindPlainFolder(const std::filesystem::path& folder, std::string_view name);

// "C:\Pictures\WALL.BMP" on the drive that is mounted there, and never above it.
std::optional<std::filesystem::path> FindOnDrive(const std::filesystem::path& drive, std::string_view oldPath);

// The nearest folder, from this one up, that holds a folder "Windows"; failing that, the mount point.
std::filesystem::path FindDrive(const std::filesystem::path& folder);

void ReadInPieces(const std::filesystem::path& file, const std::function<void(std::span<const std::uint8_t>)>& take);
platform::TBytes ReadOldFile(const std::filesystem::path& file);
platform::TIniText ReadOldIniFile(const std::filesystem::path& file);

struct RTreeEntry {
  std::filesystem::path Path;  // below the top
  bool IsFolder = false;
  std::uintmax_t Size = 0;
};

// All that a folder holds, each folder before what is in it. Throws for a link, a pipe or a device, and for two names
// that differ only in letter case.
std::vector<RTreeEntry> ListTree(const std::filesystem::path& top);

}  // namespace migration
