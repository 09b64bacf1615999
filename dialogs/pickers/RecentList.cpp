#include "dialogs/pickers/RecentList.h"

#include <charconv>
#include <functional>

#include "platform/IniFile.h"
#include "platform/Installation.h"
#include "platform/Text.h"
#include "storage/teams/DataDisk.h"

namespace dialogs {

namespace {

constexpr char RecentFiles[] = "RecentFiles";  // the section, and with a number each key

std::filesystem::path GetRecentListFile() {
  return platform::GetHomeFolder() / "Recent.ini";
}

std::string GetRecentKey(std::size_t index) {
  return RecentFiles + std::to_string(index);
}

// A gap in the numbers ends the list.
std::vector<std::string> ReadEntries(const platform::TIniText& text) {
  std::vector<std::string> entries;
  while (entries.size() < MaxNumberOfFiles) {
    const auto entry = text.Get(RecentFiles, GetRecentKey(entries.size()));
    if (!entry) break;
    entries.push_back(*entry);
  }
  return entries;
}

void ChangeEntries(const std::function<void(std::vector<std::string>&)>& change) {
  platform::ChangeIniFile(GetRecentListFile(), [&](platform::TIniText& text) {
    std::vector<std::string> entries = ReadEntries(text);
    change(entries);
    for (const std::string& key : text.GetKeys(RecentFiles)) text.Remove(RecentFiles, key);
    for (std::size_t index = 0; index < std::min(entries.size(), MaxNumberOfFiles); ++index) {
      text.Set(RecentFiles, GetRecentKey(index), entries[index]);
    }
  });
}

std::string_view WithoutLastSlash(std::string_view folder) {
  return folder.ends_with('/') ? folder.substr(0, folder.size() - 1) : folder;
}

}  // namespace

std::vector<std::string> ReadRecentFiles() {
  return ReadEntries(platform::ReadIniFile(GetRecentListFile()));
}

void AddRecentFile(const std::string& entry) {
  ChangeEntries([&](std::vector<std::string>& entries) {
    std::erase_if(entries, [&](const std::string& other) { return platform::EqualsInAnyCase(other, entry); });
    entries.insert(entries.begin(), entry);
  });
}

void RemoveRecentFile(std::string_view entryOrFolder) {
  ChangeEntries([&](std::vector<std::string>& entries) {
    std::erase_if(entries, [&](const std::string& entry) {
      return platform::EqualsInAnyCase(entry, entryOrFolder) ||
             platform::EqualsInAnyCase(GetEntryFolder(entry), WithoutLastSlash(entryOrFolder));
    });
  });
}

std::string MakeRecentEntry(const storage::TDataDisk& disk, storage::TOrganizationId organization) {
  return disk.GetFolder().string() + '=' + std::to_string(ToInt(organization));
}

std::string_view GetEntryFolder(std::string_view entry) {
  return WithoutLastSlash(entry.substr(0, entry.rfind('=')));
}

RRecentEntry ParseRecentEntry(std::string_view entry) {
  const std::string_view digits = entry.substr(entry.rfind('=') + 1);
  std::uint16_t number = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return {std::filesystem::path(GetEntryFolder(entry)).stem().string(), storage::TOrganizationId(number)};
}

}  // namespace dialogs
