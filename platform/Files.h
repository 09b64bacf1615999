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

// Conflict: another program has changed the same thing since it was read. The way out is to read it again.
enum class TFileErrorKind { NotFound, Denied, Full, Damaged, Conflict, Other };

// What went wrong with which file. The message names both.
class EFileError : public std::runtime_error {
public:
  EFileError(TFileErrorKind kind, std::filesystem::path file, std::string_view what);

  TFileErrorKind GetKind() const { return FKind; }
  const std::filesystem::path& GetFile() const { return FFile; }
  std::string_view GetReason() const;  // the message without the file

private:
  TFileErrorKind FKind;
  std::filesystem::path FFile;
};

// For the system's own error numbers (errno).
[[noreturn]] void ThrowFileError(const std::filesystem::path& file, int number);
[[noreturn]] void ThrowConflict(const std::filesystem::path& file);

enum class TEntryKind { None, File, Folder, Link };

// The few steps with which files are read and changed. Tests put a failing one in its place. Names are found in any
// letter case: what exists keeps the name it has. Everything fails with EFileError.
class TFileSystem {
public:
  virtual ~TFileSystem() = default;

  virtual bool Exists(const std::filesystem::path& path) = 0;              // a file or a folder
  virtual TEntryKind GetEntryKind(const std::filesystem::path& path) = 0;  // a link isn't followed
  virtual void CheckWritable(const std::filesystem::path& path) = 0;       // a file, or the names in a folder
  virtual TBytes Read(const std::filesystem::path& file) = 0;              // only an ordinary file
  virtual void Write(const std::filesystem::path& file, std::span<const std::uint8_t> bytes) = 0;
  virtual void Create(const std::filesystem::path& file, std::span<const std::uint8_t> bytes) = 0;  // a new one
  virtual void Sync(const std::filesystem::path& path) = 0;  // a file's content or a folder's names reach the disk
  virtual void Rename(const std::filesystem::path& from, const std::filesystem::path& to) = 0;  // replaces `to`
  virtual void Remove(const std::filesystem::path& file) = 0;                                   // file or whole folder
  virtual void CreateFolder(const std::filesystem::path& folder) = 0;                           // with those above it
};

// The real file system, unless a test has put another in its place. Replacing it with none brings the real one back.
TFileSystem& GetDisk();
void ReplaceDisk(TFileSystem* files);

// The path as it exists, whatever its letter case. Parts that don't exist stay as given.
std::filesystem::path FindInAnyCase(const std::filesystem::path& path);

// The names of the files and folders in a folder that fit an old-style pattern ("????????.DAT", "*.*"), sorted.
// No folder: none.
std::vector<std::string> FindFiles(const std::filesystem::path& folder, std::string_view pattern);
bool MatchesPattern(std::string_view name, std::string_view pattern);

// Whether a name from a file or a user stays in the folder it is joined to.
bool IsPlainFileName(std::string_view name);

// Whether it can be read at once and whole: a pipe would wait for its writer, and a file with holes takes no room on
// the disk, but all of the memory. No file of ours comes near the largest size.
bool IsOrdinaryFile(const std::filesystem::path& file);
inline constexpr std::uintmax_t LargestFile = 512 << 20;

// Whole content. A file that isn't there gives nothing; every other failure throws.
std::optional<TBytes> ReadIfPresent(const std::filesystem::path& file, TFileSystem& files = GetDisk());

// All changes of one save of the user's: afterwards every file is new, or every file is old, whatever fails, whenever
// the program is killed or the power is cut. Hold the TDataLock from loading what is changed until Commit has returned.
class TSave {
public:
  // The journal of a save under way lies in `folder`: the data folder. A path that isn't below it throws.
  explicit TSave(const std::filesystem::path& folder, TFileSystem& files = GetDisk());

  void Write(const std::filesystem::path& file, TBytes content);  // folders are made as needed; a link is replaced
  void Remove(const std::filesystem::path& path);                 // a file or a whole folder; absent is fine
  void Expect(const std::filesystem::path& folder);               // if it is gone by then, that is a conflict
  std::optional<TBytes> Read(const std::filesystem::path& file) const;  // as the save will leave it

  // Throws: then nothing has changed. Read-only files are refused. Once the new content and the list of renames are on
  // the disk, the save stands: a rename that fails then is made up for when the lock is next taken. Until that has
  // worked, other saves throw, and so does reading one of its files. Only what has to wait for a folder that is away
  // holds up nothing.
  void Commit();

private:
  class TCommit;
  struct RChange {
    std::filesystem::path Path;     // within the folder
    std::optional<TBytes> Content;  // none: to be removed
  };

  std::filesystem::path GetInnerPath(const std::filesystem::path& path) const;
  bool IsRemoved(std::filesystem::path inner) const;

  std::filesystem::path FFolder;
  TFileSystem& FFiles;
  std::map<std::string, RChange> FChanges;  // by their paths in capitals
  std::filesystem::path FExpected;          // within the folder
};

// One file anywhere: afterwards it is whole and new, or as it was. It needs no lock.
void SaveFile(const std::filesystem::path& file, std::span<const std::uint8_t> content);

// Finishes a save that was decided, and drops what others left. Taking the TDataLock does it. It throws nothing: a
// refused step is tried again the next time.
void RecoverSave(const std::filesystem::path& folder, TFileSystem& files = GetDisk());

// What the user should know of a save that couldn't be finished because its list was damaged. It is given once.
std::optional<std::string> TakeDamagedSaveNotice(const std::filesystem::path& folder);

bool IsWithin(const std::filesystem::path& path, const std::filesystem::path& folder);  // or the folder itself

}  // namespace platform
