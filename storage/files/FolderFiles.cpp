#include "storage/files/FolderFiles.h"

#include <set>

#include "platform/Checksum.h"
#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "platform/Text.h"

namespace storage {

namespace {

std::optional<std::uint64_t> GetFileVersion(const std::optional<platform::TBytes>& content) {
  return content ? std::optional(platform::GetChecksum(*content)) : std::nullopt;
}

}  // namespace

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
  std::optional<platform::TBytes> content = Peek(file);
  if (const std::string key = platform::ToUpper(file); !FChanges.contains(key)) {
    FVersions[key] = GetFileVersion(content);
  }
  return content;
}

std::optional<platform::TBytes> TFolderFiles::Peek(std::string_view file) const {
  const auto change = FChanges.find(platform::ToUpper(file));
  if (change != FChanges.end()) return change->second ? std::optional(*change->second) : std::nullopt;
  platform::TDataLock lock;
  return platform::ReadIfPresent(GetPath(file));
}

void TFolderFiles::NoteVersion(const std::string& file) {
  if (FChanges.contains(file)) return;
  try {
    Read(file);
  } catch (const platform::EFileError&) {  // the save will meet it
    FVersions.erase(file);
  }
}

void TFolderFiles::Write(std::string_view file, platform::TBytes content) {
  const std::string key = platform::ToUpper(file);
  if (!FVersions.contains(key)) NoteVersion(key);
  FChanges[key] = std::make_shared<const platform::TBytes>(std::move(content));
}

void TFolderFiles::Remove(std::string_view pattern) {
  const platform::TDataLock lock;
  for (const std::string& file : Find(pattern)) {
    NoteVersion(file);
    FChanges[file] = nullptr;
  }
}

void TFolderFiles::RemoveNow(const std::vector<std::string>& files) {
  const platform::TDataLock lock;
  platform::TSave save(platform::GetDataFolder());
  for (const std::string& file : files) save.Remove(GetPath(file));
  save.Commit();
  for (const std::string& file : files) Forget(file);
}

void TFolderFiles::Forget(std::string_view file) {
  const std::string key = platform::ToUpper(file);
  FChanges.erase(key);
  FVersions.erase(key);
}

void TFolderFiles::Save(platform::TSave& save) const {
  for (const auto& [file, content] : FChanges) {
    if (const auto seen = FVersions.find(file); seen != FVersions.end()) {
      const TVersion now = GetFileVersion(platform::ReadIfPresent(GetPath(file)));
      if (now != seen->second && (content || now)) platform::ThrowConflict(GetPath(file));
    }
    content ? save.Write(GetPath(file), *content) : save.Remove(GetPath(file));
  }
}

void TFolderFiles::Saved() {
  for (const auto& [file, content] : FChanges) {
    FVersions[file] = content ? TVersion(platform::GetChecksum(*content)) : std::nullopt;
  }
  FChanges.clear();
}

}  // namespace storage
