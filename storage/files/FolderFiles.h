#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"

namespace storage {

// The files of a folder as the next save will leave them. Names are without the folder, in any letter case.
//
// The save has a conflict if another program has changed one of the files that it writes or removes. It compares them
// with the state when they were last read here or, if they weren't, when Write or Remove was called.
class TFolderFiles {
public:
  explicit TFolderFiles(std::filesystem::path folder) : FFolder(std::move(folder)) {}

  std::filesystem::path GetPath(std::string_view file) const { return FFolder / file; }
  std::vector<std::string> Find(std::string_view pattern) const;  // an old-style one; in capitals, sorted
  std::optional<platform::TBytes> Read(std::string_view file) const;
  std::optional<platform::TBytes> Peek(std::string_view file) const;  // not watched for a conflict

  void Write(std::string_view file, platform::TBytes content);
  void Remove(std::string_view pattern);

  // Deletes these files at once. All other changes wait for the next save.
  void RemoveNow(const std::vector<std::string>& files);
  void Forget(std::string_view file);  // it was written or deleted without the next save

  void Save(platform::TSave& save) const;
  void Saved();

private:
  using TVersion = std::optional<std::uint64_t>;  // a checksum; none: there is no file

  void NoteVersion(const std::string& file);

  std::filesystem::path FFolder;
  std::map<std::string, std::shared_ptr<const platform::TBytes>> FChanges;  // no content: to be removed
  mutable std::map<std::string, TVersion> FVersions;                        // on the disk, when they were last seen
};

}  // namespace storage
