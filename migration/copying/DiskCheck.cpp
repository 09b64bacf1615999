#include "migration/copying/DiskCheck.h"

#include <algorithm>

#include "migration/copying/OldFiles.h"
#include "platform/Text.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace fs = std::filesystem;

namespace migration {

namespace {

constexpr std::size_t FolderNameLimit = 12;

bool IsUtf8(std::string_view text) {
  int missing = 0;  // bytes of the present letter
  for (const char c : text) {
    const auto code = static_cast<unsigned char>(c);
    const bool continues = (code & 0xC0) == 0x80;
    if (continues != (missing > 0)) return false;
    missing = continues ? missing - 1 : code < 0x80 ? 0 : code < 0xE0 ? 1 : code < 0xF0 ? 2 : 3;
  }
  return missing == 0;
}

// The name has to come back from its line in the settings, and from the files of games.
bool IsUsableDiskName(std::string_view name) {
  return platform::IsPlainFileName(name) && name.find_first_of(".,\"") == std::string_view::npos;
}

bool IsTooLargeToRead(const RTreeEntry& entry) {
  const std::string name = entry.Path.filename().string();
  const auto fits = [&](std::string_view pattern) { return platform::MatchesPattern(name, pattern); };
  return entry.Size > WholeFileLimit && (fits("*.DAT") || fits("*.ORG") || fits("*.I0?"));
}

bool HasWholeRecords(const std::vector<RTreeEntry>& tree, std::string_view name, std::size_t recordSize) {
  return std::ranges::any_of(tree, [&](const RTreeEntry& entry) {
    return platform::EqualsInAnyCase(entry.Path.string(), name) && entry.Size > 0 && entry.Size % recordSize == 0;
  });
}

RBadDisk CheckDisk(const fs::path& folder) try {
  const std::string name = GetDiskName(folder.filename().string());
  if (!IsUsableDiskName(name)) return {folder, TDiskProblem::InvalidPath};
  if (fs::is_regular_file(fs::symlink_status(folder))) return {folder, TDiskProblem::NoOrganizations};
  const std::vector<RTreeEntry> tree = ListTree(folder);
  if (std::ranges::any_of(tree, IsTooLargeToRead)) return {folder, TDiskProblem::Unknown};

  storage::TDataDisk disk(folder.parent_path(), name);
  disk.SetWritable(false);
  const bool hasOrganization = !disk.GetOrganizations().empty();
  if (!disk.GetFailures().TakeUntold().empty()) return {folder, TDiskProblem::Unknown};
  if (!hasOrganization) return {folder, TDiskProblem::NoOrganizations};
  if (!HasWholeRecords(tree, "Players.DAT", storage::RPlayerRecord::Size) ||
      !HasWholeRecords(tree, "NSTAT.DAT", storage::RBattingRecord::Size) ||
      !HasWholeRecords(tree, "PSTAT.DAT", storage::RPitchingRecord::Size)) {
    return {folder, TDiskProblem::DatFile};
  }
  for (const auto& organization : disk.GetOrganizations()) try {
      organization->GetSchedule();
    } catch (const std::exception&) {
      return {platform::FindInAnyCase(organization->GetFolder()), TDiskProblem::Schedule};
    }
  return {folder, TDiskProblem::None};
} catch (const std::exception&) {
  return {folder, TDiskProblem::Unknown};
}

}  // namespace

std::string_view GetProblemText(TDiskProblem problem) {
  switch (problem) {
    case TDiskProblem::None: return "";
    case TDiskProblem::DatFile: return "[DAT File]";
    case TDiskProblem::Schedule: return "[Schedule]";
    case TDiskProblem::NoOrganizations: return "[No Organizations]";
    case TDiskProblem::InvalidPath: return "[Invalid Path]";
    case TDiskProblem::Unknown: break;
  }
  return "[Unknown Error]";
}

std::string GetDiskName(std::string_view folderName) {
  return std::string(folderName.substr(0, folderName.rfind('.')));
}

std::string GetInstalledName(std::string_view folderName) {
  return IsUtf8(folderName) ? platform::FromUtf8(folderName) : std::string(folderName);
}

tMTDataDiskCollection::tMTDataDiskCollection(const fs::path& folder, TMigrationWatcher& watcher) {
  std::vector<std::string> names = platform::FindFiles(folder, "*.WDD");
  std::erase_if(names, [](const std::string& name) { return platform::FromUtf8(name).size() > FolderNameLimit; });
  for (std::size_t i = 0; i < names.size(); ++i) {
    watcher.ShowStep(names[i]);
    watcher.ShowProgress(static_cast<double>(i) / static_cast<double>(names.size()));
    // Of two names that differ only in letter case, nobody could say which one is read.
    const bool isAmbiguous =
        std::ranges::count_if(names, [&](const auto& name) { return platform::EqualsInAnyCase(name, names[i]); }) > 1;
    RBadDisk disk = isAmbiguous ? RBadDisk{folder / names[i], TDiskProblem::InvalidPath} : CheckDisk(folder / names[i]);
    if (disk.Problem == TDiskProblem::None) {
      Good.push_back(names[i]);
    } else {
      Bad.push_back(std::move(disk));
    }
  }
}

}  // namespace migration
