#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "migration/copying/Watcher.h"

namespace migration {

enum class TDiskProblem { None = 0, DatFile = 1, Schedule = 2, NoOrganizations = 4, InvalidPath = 5, Unknown = 6 };

std::string_view GetProblemText(TDiskProblem problem);

struct RBadDisk {
  std::filesystem::path Path;  // for a schedule, that of its organization
  TDiskProblem Problem;
};

// The data disks in the folder of an older installation, each checked. No problem stops the search, and nothing is
// written.
struct tMTDataDiskCollection {
  tMTDataDiskCollection(const std::filesystem::path& folder, TMigrationWatcher& watcher);

  std::vector<std::string> Good;  // their folders' names, with ".WDD"
  std::vector<RBadDisk> Bad;
};

std::string GetDiskName(std::string_view folderName);  // without ".WDD"

// What the disk's folder is called here, with ".WDD". The programs know disks by names in the code page of their files,
// and so must the folder spell them. A drive may be mounted so that its names come in UTF-8, or as they were written.
std::string GetInstalledName(std::string_view folderName);

}  // namespace migration
