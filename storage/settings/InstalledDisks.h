#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "storage/files/DateTime.h"
#include "storage/settings/Profile.h"

namespace storage {

constexpr int FirstUserDisk = 32768;  // the numbers from here on are given out when a disk is installed

// An installed data disk in the settings: its line in section "Data Disks".
struct TDDProfile {
  // A file of the source that it was installed from. It identifies the source.
  struct RSourceFile {
    std::string Name;
    std::optional<RDate> Date;
    std::optional<std::uint32_t> Checksum;
  };

  explicit TDDProfile(int number) : Number(number), Folder(std::to_string(number)) {}

  void Save(TGenericProfile& settings) const;

  int Number;  // 1 to 65535
  int Year = 0;
  std::optional<RDate> Date;
  std::string Description;
  std::string Folder;                    // without ".WDD"
  int Extra = 0;                         // not used, but preserved
  std::vector<RSourceFile> SourceFiles;  // at most three
};

std::vector<TDDProfile> ReadDataDiskProfiles(const TGenericProfile& settings);  // by ascending number

// The profile of a folder NAME.WDD that contains players. If two lines have that name, the later one counts; if that is
// one of the user's own disks, the other line is deleted.
std::optional<TDDProfile> FindDataDiskProfile(TGenericProfile& settings, const std::filesystem::path& folder);

// Adds a line for the folder of a new data disk, with the next free number for the user's own disks. Within
// settings.Change(save, ...) the line becomes part of the save that creates the folder. Throws if no disk can have the
// name, or no number is free.
TDDProfile RegisterDataDisk(TGenericProfile& settings, std::string_view folder, std::string_view description);

// The disk is no longer installed.
void UnregisterDataDisk(TGenericProfile& settings, int number);

// The season in a folder that a data disk can be installed from.
struct RSeasonSource {
  int Year;
  std::string Extension;  // of the season's files: S98 for 1998
};
std::string GetSeasonExtension(int year);
std::optional<RSeasonSource> CheckInstallDisk(const std::filesystem::path& folder);

}  // namespace storage
