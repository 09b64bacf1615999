#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"

namespace storage {

// The files of a folder as the next save will leave them. Names are without the folder, in any letter case.
class TFolderFiles {
public:
  explicit TFolderFiles(std::filesystem::path folder) : FFolder(std::move(folder)) {}

  std::filesystem::path GetPath(std::string_view file) const { return FFolder / file; }
  std::vector<std::string> Find(std::string_view pattern) const;  // an old-style one; in capitals, sorted
  std::optional<platform::TBytes> Read(std::string_view file) const;

  void Write(std::string_view file, platform::TBytes content);
  void Remove(std::string_view pattern);

  void Save(platform::TSave& save) const;
  void Saved() { FChanges.clear(); }

private:
  std::filesystem::path FFolder;
  std::map<std::string, std::optional<platform::TBytes>> FChanges;  // no content: to be removed
};

}  // namespace storage
