#include "storage/settings/InstalledDisks.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "platform/DataLock.h"
#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

constexpr char Section[] = "Data Disks";
constexpr std::size_t SourceFileLimit = 3;

std::string ToText(const std::optional<RDate>& date) {
  return date ? DateText(*date) : std::string();
}

std::optional<std::uint32_t> ParseChecksum(const std::string& text) {
  std::uint32_t checksum = 0;
  const char* const end = text.data() + text.size();
  const bool isNumber = std::from_chars(text.data(), end, checksum).ptr == end;
  return isNumber && checksum != 0 ? std::optional(checksum) : std::nullopt;
}

// In the order of the lines. Settings that come with a data disk are read, too: a folder name that would lead elsewhere
// makes its line count for nothing.
std::vector<TDDProfile> ReadLines(const TGenericProfile& settings) {
  std::vector<TDDProfile> profiles;
  for (const std::string& key : settings.GetKeys(Section)) {
    const int number = ParseInt(key).value_or(0);
    if (number < 1 || number > 65535) continue;
    const std::string line = settings.ReadString(Section, key);
    std::string_view rest = line;
    TDDProfile profile(number);
    profile.Year = ParseIntField(rest);
    profile.Date = ParseDateText(ParseStrField(rest));
    profile.Description = ParseStrField(rest, "(None)");
    profile.Folder = ParseStrField(rest, "(None)");
    profile.Extra = ParseIntField(rest);
    while (!ParseStrField(rest).empty()) {
      TDDProfile::RSourceFile file;
      file.Name = ParseStrField(rest);
      file.Date = ParseDateText(ParseStrField(rest));
      file.Checksum = ParseChecksum(ParseStrField(rest));
      if (profile.SourceFiles.size() < SourceFileLimit) profile.SourceFiles.push_back(std::move(file));
    }
    if (platform::IsPlainFileName(profile.Folder)) profiles.push_back(std::move(profile));
  }
  return profiles;
}

// Game files hold eight characters of the name, and the disk's line is split at commas.
void CheckDiskName(std::string_view name) {
  constexpr std::size_t longest = 8;
  if (platform::IsPlainFileName(name) && name.size() <= longest && name.find_first_of(".,\"*?<>|") == name.npos &&
      !name.starts_with('~') && !name.starts_with(' ') && !name.ends_with(' ')) {
    return;
  }
  throw std::invalid_argument("\"" + platform::ToUtf8(name) +
                              "\" can't be the name of a data disk. Use up to 8 letters, digits and dashes.");
}

}  // namespace

void TDDProfile::Save(TGenericProfile& settings) const {
  std::string description = Description;
  std::erase(description, ',');
  std::string line =
      std::to_string(Year) + ',' + ToText(Date) + ',' + description + ',' + Folder + ',' + std::to_string(Extra);
  for (const RSourceFile& file : SourceFiles) {
    line +=
        ",FT," + file.Name + ',' + ToText(file.Date) + ',' + (file.Checksum ? std::to_string(*file.Checksum) : "No");
  }
  settings.WriteString(Section, std::to_string(Number), line);
}

std::vector<TDDProfile> ReadDataDiskProfiles(const TGenericProfile& settings) {
  std::vector<TDDProfile> profiles = ReadLines(settings);
  std::stable_sort(profiles.begin(), profiles.end(),
                   [](const TDDProfile& a, const TDDProfile& b) { return a.Number < b.Number; });
  return profiles;
}

std::optional<TDDProfile> FindDataDiskProfile(TGenericProfile& settings, const fs::path& folder) {
  const std::string base = FileBaseName(folder.filename().string());
  if (!platform::EqualsInAnyCase(folder.extension().string(), ".WDD")) return std::nullopt;
  if (!platform::GetDisk().Exists(folder / "PLAYERS.DAT")) return std::nullopt;

  std::optional<TDDProfile> found;
  for (TDDProfile& profile : ReadLines(settings)) {
    if (!platform::EqualsInAnyCase(profile.Folder, base)) continue;
    try {
      if (found && profile.Number >= FirstUserDisk) UnregisterDataDisk(settings, found->Number);
    } catch (const platform::EFileError&) {  // the other line does no harm
    }
    found = std::move(profile);
  }
  return found;
}

TDDProfile RegisterDataDisk(TGenericProfile& settings, std::string_view folder, std::string_view description) {
  constexpr char Registration[] = "DATADISK.REGISTRATION", NextNumber[] = "MaxID";
  CheckDiskName(folder);
  platform::TDataLock lock;
  const std::vector<TDDProfile> disks = ReadDataDiskProfiles(settings);
  int number = settings.ReadWord(Registration, NextNumber, FirstUserDisk);
  const bool isUsable = number >= FirstUserDisk - 1;  // some settings begin one lower
  number = std::max(number, FirstUserDisk);
  while (std::any_of(disks.begin(), disks.end(), [&](const TDDProfile& disk) { return disk.Number == number; })) {
    ++number;
  }
  if (!isUsable || number > 65535) throw std::runtime_error("Error with MaxID - install failed - contact Yolt");

  TDDProfile profile(number);
  profile.Folder = folder;
  profile.Description = description;
  settings.Change([&] {
    settings.WriteInteger(Registration, NextNumber, (number + 1) % 65536);
    profile.Save(settings);
  });
  return profile;
}

void UnregisterDataDisk(TGenericProfile& settings, int number) {
  settings.DeleteKey(Section, std::to_string(number));
}

std::string GetSeasonExtension(int year) {
  const int century = year / 100;
  const char letter = century >= 1 && century <= 26 ? static_cast<char>('A' + century - 1) : 'S';
  return {letter, static_cast<char>('0' + year / 10 % 10), static_cast<char>('0' + year % 10)};
}

std::optional<RSeasonSource> CheckInstallDisk(const fs::path& folder) {
  const auto content = platform::ReadIfPresent(folder / "YEAR.DAT");
  if (!content) return std::nullopt;
  int year = 0;
  const std::string text(content->begin(), content->end());
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), year);
  if (error != std::errc() || year < 0 || year > 65535) return std::nullopt;

  const std::string extension = GetSeasonExtension(year);
  for (const char* name : {"PLAYERS.", "NSTAT.", "PSTAT."}) {
    if (!platform::GetDisk().Exists(folder / (name + extension))) return std::nullopt;
  }
  return RSeasonSource{year, extension};
}

}  // namespace storage
