#include "migration/copying/OldSettings.h"

#include <algorithm>

#include "migration/copying/DiskCheck.h"
#include "migration/copying/OldFiles.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"

namespace fs = std::filesystem;

namespace migration {

namespace {

// Every comma separates, also between quotes.
std::vector<std::string> SplitAtCommas(std::string_view text) {
  std::vector<std::string> fields(1);
  for (const char c : text) {
    if (c == ',') {
      fields.emplace_back();
    } else {
      fields.back() += c;
    }
  }
  return fields;
}

}  // namespace

std::string ROldDiskLine::GetText(std::string_view diskName) const {
  const bool spellsIt = platform::EqualsInAnyCase(Fields[FolderField], diskName);
  std::string text;
  for (std::size_t i = 0; i < Fields.size(); ++i) {
    if (i > 0) text += ',';
    text += i == FolderField && !spellsIt ? diskName : Fields[i];
  }
  return text;
}

std::optional<TOldSettings> TOldSettings::Find(const fs::path& folder, TMigrationWatcher& watcher) {
  const fs::path drive = FindDrive(folder);
  std::vector<fs::path> places = {folder};
  if (const auto windows = FindPlainFolder(drive, "Windows")) places.insert(places.begin(), *windows);
  if (drive != folder) places.push_back(drive);
  for (const fs::path& place : places) try {
      if (const auto file = FindEntry(place, "QN_BB.ini")) return TOldSettings(ReadOldIniFile(*file), drive);
    } catch (const platform::EFileError& error) {
      watcher.ShowError("Unable to open networked file " + std::string(error.what()) +
                        (place == places.back() ? "" : "\nUsing local version if found."));
    }
  return std::nullopt;
}

TOldSettings::TOldSettings(platform::TIniText text, fs::path drive) : FText(std::move(text)), FDrive(std::move(drive)) {
  constexpr char Disks[] = "Data Disks";
  for (const std::string& key : FText.GetKeys(Disks)) {
    ROldDiskLine line{storage::ParseInt(key), SplitAtCommas(GetValue(Disks, key))};
    if (line.Fields.size() > line.FolderField && !line.Fields[line.FolderField].empty())
      FDisks.push_back(std::move(line));
  }
}

std::string TOldSettings::GetValue(std::string_view section, std::string_view key) const {
  return FText.Get(section, key).value_or("");
}

// A drive may be mounted so that its names come in UTF-8, or as they were written.
std::optional<ROldDiskLine> TOldSettings::FindDisk(std::string_view folderName) const {
  const std::string name = GetDiskName(folderName);
  const auto found = std::find_if(FDisks.rbegin(), FDisks.rend(), [&](const ROldDiskLine& line) {
    const std::string& folder = line.Fields[line.FolderField];
    return platform::EqualsInAnyCase(folder, name) || platform::EqualsInAnyCase(platform::ToUtf8(folder), name);
  });
  return found == FDisks.rend() ? std::nullopt : std::optional(*found);
}

}  // namespace migration
