#include "storage/files/FolderFiles.h"

#include <set>

#include "platform/DataLock.h"
#include "platform/Text.h"

namespace storage {

std::vector<std::string> TFolderFiles::Find(std::string_view pattern) const {
  std::set<std::string> files;
  for (const std::string& file : platform::FindFiles(FFolder, pattern)) files.insert(platform::ToUpper(file));
  for (const auto& [file, content] : FChanges) {
    if (!content) {
      files.erase(file);
    } else if (platform::MatchesPattern(file, pattern)) {
      files.insert(file);
    }
  }
  return {files.begin(), files.end()};
}

std::optional<platform::TBytes> TFolderFiles::Read(std::string_view file) const {
  const auto change = FChanges.find(platform::ToUpper(file));
  if (change != FChanges.end()) return change->second;
  platform::TDataLock lock;
  return platform::ReadIfPresent(GetPath(file));
}

void TFolderFiles::Write(std::string_view file, platform::TBytes content) {
  FChanges[platform::ToUpper(file)] = std::move(content);
}

void TFolderFiles::Remove(std::string_view pattern) {
  for (const std::string& file : Find(pattern)) FChanges[file] = std::nullopt;
}

void TFolderFiles::Save(platform::TSave& save) const {
  for (const auto& [file, content] : FChanges) {
    if (content) {
      save.Write(GetPath(file), *content);
    } else {
      save.Remove(GetPath(file));
    }
  }
}

}  // namespace storage
