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

// Conflict: another program has changed the same thing since it was read. To go on, read it again.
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

// The few operations that read and change files. Tests replace them with failing ones. Names are found in any letter
// case, and existing files keep theirs. Every failure is an EFileError.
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

// Whether a file can be read at once and completely: a pipe would wait for its writer, and a file with holes is small
// on the disk, but would fill the memory. None of our files comes near the size limit.
bool IsOrdinaryFile(const std::filesystem::path& file);
inline constexpr std::uintmax_t LargestFile = 512 << 20;

// The whole content, or nothing if there is no such file. Every other failure throws.
std::optional<TBytes> ReadIfPresent(const std::filesystem::path& file, TFileSystem& files = GetDisk());

// All changes of one save. Afterwards either every file is new or every file is old, even if something fails, the
// program is killed or the power is cut. Hold the TDataLock from reading the files until Commit has returned.
class TSave {
public:
  // `folder` is the data folder, which contains the journal during the save. Paths outside it throw.
  explicit TSave(const std::filesystem::path& folder, TFileSystem& files = GetDisk());

  void Write(const std::filesystem::path& file, TBytes content);  // folders are made as needed; a link is replaced
  void Remove(const std::filesystem::path& path);                 // a file or a whole folder; absent is fine
  void Expect(const std::filesystem::path& folder);               // a conflict if it is gone by then
  std::optional<TBytes> Read(const std::filesystem::path& file) const;  // as the save will leave it
  bool IsNeeded() const;                                                // false: the files are like that already

  // If it throws, nothing has changed. Read-only files are refused. Once the new content and the list of renames are on
  // the disk, the save counts: a rename that fails after that is repeated when the lock is next taken. Until it works,
  // other saves throw, and so does reading one of these files. But changes to a folder that is missing don't hold up
  // anything else.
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

// Saves one file anywhere. Afterwards it is completely new, or as it was. This needs no lock.
void SaveFile(const std::filesystem::path& file, std::span<const std::uint8_t> content);

// Finishes a save that was committed, and deletes what others have left behind. Taking the TDataLock calls it. It never
// throws: a step that fails is tried again the next time.
void RecoverSave(const std::filesystem::path& folder, TFileSystem& files = GetDisk());

// A message for the user if a save couldn't be finished because its list was damaged. It is returned once.
std::optional<std::string> TakeDamagedSaveNotice(const std::filesystem::path& folder);

bool IsWithin(const std::filesystem::path& path, const std::filesystem::path& folder);  // or the folder itself

}  // namespace platform
