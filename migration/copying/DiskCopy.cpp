#include "migration/copying/DiskCopy.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "migration/copying/DiskCheck.h"
#include "migration/copying/OldFiles.h"
#include "platform/DataLock.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"
#include "storage/settings/InstalledDisks.h"
#include "storage/teams/OrganizationGroup.h"

namespace fs = std::filesystem;

namespace migration {

namespace {

constexpr char UnfinishedPrefix[] = "~migrating";
constexpr char DisksSection[] = "Data Disks";
constexpr int LastOfficialKey = 32766;

struct ECancelled {};

platform::THandle OpenFolder(const fs::path& folder) {
  return platform::THandle(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
}

platform::THandle TakeFolder(const fs::path& folder) {  // none: another copy has it
  platform::THandle handle = OpenFolder(folder);
  return handle && ::flock(handle.Get(), LOCK_EX | LOCK_NB) == 0 ? std::move(handle) : platform::THandle();
}

void WritePiece(const platform::THandle& handle, const fs::path& file, std::span<const std::uint8_t> piece) {
  while (!piece.empty()) {
    const ssize_t count = ::write(handle.Get(), piece.data(), piece.size());
    if (count < 0) platform::ThrowFileError(file, errno);
    piece = piece.subspan(static_cast<std::size_t>(count));
  }
}

// Quotes that the settings would pair across a comma would hide the disk's name.
bool NamesDisk(std::string_view line, std::string_view name) {
  storage::ParseIntField(line);
  for (int skipped = 0; skipped < 2; ++skipped) storage::ParseStrField(line);
  return platform::EqualsInAnyCase(storage::ParseStrField(line), name);
}

// Writes the disk's line into the settings, and gives its key.
int Register(const std::string& name, const std::optional<ROldDiskLine>& line, storage::TGenericProfile& settings) {
  for (const storage::TDDProfile& disk : storage::ReadDataDiskProfiles(settings)) {
    if (platform::EqualsInAnyCase(disk.Folder, name)) storage::UnregisterDataDisk(settings, disk.Number);  // no folder
  }
  const int key = line ? line->Key.value_or(0) : 0;
  const bool isFree =
      key >= 1 && key <= LastOfficialKey && settings.ReadString(DisksSection, std::to_string(key)).empty();
  if (isFree && NamesDisk(line->GetText(name), name)) {
    settings.WriteString(DisksSection, std::to_string(key), line->GetText(name));
    return key;
  }
  if (settings.ReadInteger("DATADISK.REGISTRATION", "MaxID", 0) == 0) {
    settings.WriteInteger("DATADISK.REGISTRATION", "MaxID", storage::FirstUserDisk);
  }
  const bool isDescribed = line && !line->GetDescription().empty();
  return storage::RegisterDataDisk(settings, name, isDescribed ? line->GetDescription() : "Migrated").Number;
}

// Scouts and general managers stay behind, and their numbers mean others here. A team that has marks is known by these.
void ForgetScouts(const fs::path& organization) {
  storage::TOrganizationGroup components(organization);
  bool isChanged = false;
  for (const int number : std::vector(components.GetOrder())) {
    storage::RComponentRecord record = components.GetRecord(number);
    if (record.Kind != storage::TComponentKind::Team || record.ScoutMark != 0 || record.ManagerMark != 0) continue;
    if (record.Scout == 0 && record.GeneralManager == 0) continue;
    record.Scout = record.GeneralManager = 0;
    components.UpdateRecord(number, record);
    isChanged = true;
  }
  if (!isChanged) return;
  platform::TSave save(organization);
  components.Save(save);
  save.Commit();
}

}  // namespace

TDiskCopy::TDiskCopy(const fs::path& destination) {
  const platform::TDataLock lock;  // nobody meets a folder between its making and its taking
  for (const std::string& name : platform::FindFiles(destination, std::string(UnfinishedPrefix) + '*')) {
    std::error_code ignored;
    if (TakeFolder(destination / name)) fs::remove_all(destination / name, ignored);
  }
  for (int number = 0; !FInUse; ++number) {
    FFolder = destination / (UnfinishedPrefix + std::to_string(number));
    if (::mkdir(FFolder.c_str(), 0777) == 0) {
      FInUse = TakeFolder(FFolder);
      if (!FInUse) platform::ThrowFileError(FFolder, errno);
    } else if (errno != EEXIST) {
      platform::ThrowFileError(destination, errno);
    }
  }
}

TDiskCopy::~TDiskCopy() {
  std::error_code ignored;  // the next copy tries again
  if (!FFolder.empty()) fs::remove_all(FFolder, ignored);
}

// The copies are new files, so none is read-only.
bool TDiskCopy::CopyFrom(const fs::path& disk, TMigrationWatcher& watcher) try {
  const std::vector<RTreeEntry> tree = ListTree(disk);
  double total = 0, done = 0;
  for (const RTreeEntry& entry : tree) total += static_cast<double>(entry.Size);
  for (const RTreeEntry& entry : tree) {
    const fs::path copy = FFolder / entry.Path;
    if (entry.IsFolder) {
      platform::GetDisk().CreateFolder(copy);
      continue;
    }
    const platform::THandle file(::open(copy.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666));
    if (!file) platform::ThrowFileError(copy, errno);
    ReadInPieces(disk / entry.Path, [&](std::span<const std::uint8_t> piece) {
      WritePiece(file, copy, piece);
      done += static_cast<double>(piece.size());
      watcher.ShowProgress(std::min(1.0, done / total));
      if (watcher.IsCancelled()) throw ECancelled();
    });
    fs::last_write_time(copy, fs::last_write_time(disk / entry.Path));
  }
  if (::syncfs(FInUse.Get()) != 0) platform::ThrowFileError(FFolder, errno);  // a season has thousands of files
  return true;
} catch (const ECancelled&) {
  return false;
}

void TDiskCopy::Install(const std::string& folderName, const std::optional<ROldDiskLine>& line,
                        storage::TGenericProfile& settings) {
  const platform::TDataLock lock;
  for (const std::string& league : platform::FindFiles(FFolder, "ORG*")) ForgetScouts(FFolder / league);
  InstallFolder(FFolder, folderName, line, settings);
  FFolder.clear();
}

// The line comes first: without its folder it counts for nothing, whereas a folder without its line would keep the
// name until somebody looks for it here.
void InstallFolder(const fs::path& folder, const std::string& folderName, const std::optional<ROldDiskLine>& line,
                   storage::TGenericProfile& settings) {
  const std::string name = GetInstalledName(folderName);
  const fs::path destination = folder.parent_path(), target = destination / name;
  const platform::TDataLock lock;
  if (folder != target && FindEntry(destination, name)) platform::ThrowFileError(target, EEXIST);
  const int number = Register(GetDiskName(name), line, settings);
  if (::rename(folder.c_str(), target.c_str()) != 0) {
    const int error = errno;
    storage::UnregisterDataDisk(settings, number);
    platform::ThrowFileError(target, error);
  }
  ::fsync(OpenFolder(destination / ".").Get());
}

}  // namespace migration
