#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

using TBytes = std::vector<std::uint8_t>;

enum class TFileErrorKind { NotFound, Denied, Full, Damaged, Other };

// What went wrong with which file. The message names both.
class EFileError : public std::runtime_error {
public:
  EFileError(TFileErrorKind kind, std::filesystem::path file, std::string_view what);

  TFileErrorKind GetKind() const { return FKind; }
  const std::filesystem::path& GetFile() const { return FFile; }

private:
  TFileErrorKind FKind;
  std::filesystem::path FFile;
};

// For the system's own error numbers (errno).
[[noreturn]] void ThrowFileError(const std::filesystem::path& file, int number);

// The few steps with which files are read and changed. Tests put a failing one in its place. Names are found in any
// letter case: what exists keeps the name it has. Everything fails with EFileError.
class TFileSystem {
public:
  virtual ~TFileSystem() = default;

  virtual bool Exists(const std::filesystem::path& path) = 0;  // a file or a folder
  virtual TBytes Read(const std::filesystem::path& file) = 0;
  virtual void Write(const std::filesystem::path& file, std::span<const std::uint8_t> bytes) = 0;
  virtual void Sync(const std::filesystem::path& file) = 0;  // what was written is on the disk when it returns
  virtual void Rename(const std::filesystem::path& from, const std::filesystem::path& to) = 0;  // replaces `to`
  virtual void Remove(const std::filesystem::path& file) = 0;                                   // file or whole folder
  virtual void CreateFolder(const std::filesystem::path& folder) = 0;                           // with those above it
};

TFileSystem& GetDisk();  // the real one

// The path as it exists, whatever its letter case. Parts that don't exist stay as given.
std::filesystem::path FindInAnyCase(const std::filesystem::path& path);

// The names of the files and folders in a folder that fit an old-style pattern ("????????.DAT", "*.*"), sorted.
// No folder: none.
std::vector<std::string> FindFiles(const std::filesystem::path& folder, std::string_view pattern);
bool MatchesPattern(std::string_view name, std::string_view pattern);

// Whether a name from a file or a user stays in the folder it is joined to.
bool IsPlainFileName(std::string_view name);

// Whole content. A file that isn't there gives nothing; every other failure throws.
std::optional<TBytes> ReadIfPresent(const std::filesystem::path& file, TFileSystem& files = GetDisk());

// All changes of one save of the user's: afterwards every file is new, or every file is old, whatever fails and
// whenever the program is killed. Hold the TDataLock from loading what is changed until Commit has returned.
class TSave {
public:
  // The journal of a save under way lies in `folder`: the data folder.
  explicit TSave(std::filesystem::path folder, TFileSystem& files = GetDisk());

  void Write(const std::filesystem::path& file, TBytes content);  // folders are made as needed
  void Remove(const std::filesystem::path& path);                 // a file or a whole folder; absent is fine

  // Throws: then nothing has changed. Once the new content and the list of renames are on the disk, the save stands:
  // a rename that fails then is made up for when the lock is next taken.
  void Commit();

private:
  struct TAnyCaseLess {
    bool operator()(const std::filesystem::path& a, const std::filesystem::path& b) const;
  };

  bool IsRemoved(const std::filesystem::path& path) const;
  bool IsChange(const std::filesystem::path& target, const std::optional<TBytes>& content) const;
  std::filesystem::path FindSideFolder(const std::filesystem::path& target) const;

  std::filesystem::path FFolder;
  TFileSystem& FFiles;
  std::map<std::filesystem::path, std::optional<TBytes>, TAnyCaseLess> FChanges;  // no content: to be removed
};

// Finishes a save whose journal is complete and drops what an incomplete one left. Taking the TDataLock does it.
void RecoverSave(const std::filesystem::path& folder, TFileSystem& files = GetDisk());

}  // namespace platform
