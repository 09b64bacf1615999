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

// What the settings know of one installed data disk: its line in section "Data Disks".
struct TDDProfile {
  // A file of the source it was installed from, by which the source is known again.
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
  int Extra = 0;                         // carried along
  std::vector<RSourceFile> SourceFiles;  // at most three
};

std::vector<TDDProfile> ReadDataDiskProfiles(const TGenericProfile& settings);  // by ascending number

// The profile of a folder NAME.WDD that holds players. Of two with that name the later line holds; when it is a disk of
// the user's own, the other line goes.
std::optional<TDDProfile> FindDataDiskProfile(TGenericProfile& settings, const std::filesystem::path& folder);

// Gives the folder of a new data disk its line, with the next free number for disks of the user's own. Within
// settings.Change(save, ...) the line becomes a part of the save that makes the folder. Throws when the name can't be a
// disk's, or no number is free.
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
