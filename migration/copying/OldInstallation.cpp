#include "migration/copying/OldInstallation.h"

#include <algorithm>

#include "migration/copying/DiskCheck.h"
#include "migration/copying/OldFiles.h"
#include "platform/Text.h"
#include "storage/settings/InstalledDisks.h"

namespace fs = std::filesystem;

namespace migration {

namespace {

// A length and that many characters. Any other length than 1 to 15 is no name.
std::string ReadManagerName(const platform::TBytes& definition, std::size_t offset) {
  constexpr std::size_t LongestName = 15;
  const std::size_t length = definition[offset];
  if (length > LongestName) return "";
  return platform::ToUtf8({reinterpret_cast<const char*>(&definition[offset + 1]), length});
}

bool IsThere(const fs::path& folder, std::string_view name) try {
  return FindEntry(folder, name).has_value();
} catch (const platform::EFileError&) {  // copying it will tell what is wrong with the folder
  return false;
}

bool IsInSettings(const fs::path& destination, std::string_view folderName) {
  const storage::TGenericProfile settings(destination / SettingsFolder / storage::TBaseballProfile::UsualName);
  return std::ranges::any_of(storage::ReadDataDiskProfiles(settings), [&](const storage::TDDProfile& disk) {
    return platform::EqualsInAnyCase(disk.Folder, GetDiskName(folderName));
  });
}

void MarkWhatIsThere(std::vector<ROffer>& offers, const fs::path& folder) {
  for (ROffer& offer : offers) offer.IsThere = IsThere(folder, offer.File);
}

}  // namespace

TOldInstallation::TOldInstallation(const fs::path& folder, TMigrationWatcher& watcher)
    : FFolder(fs::canonical(folder)), FSettings(TOldSettings::Find(FFolder, watcher)) {}

void TOldInstallation::Search(TListMode mode, TMigrationWatcher& watcher) {
  FOffers = {};
  FBadManagers.clear();
  SearchDisks(mode, watcher);
  std::string errors;
  SearchManagers(errors);
  SearchBallparks(errors);
  if (!errors.empty()) watcher.ShowError(errors.substr(0, errors.size() - 1));
}

void TOldInstallation::SearchDisks(TListMode mode, TMigrationWatcher& watcher) {
  tMTDataDiskCollection disks(FFolder, watcher);
  FBadDisks = std::move(disks.Bad);
  for (const std::string& name : disks.Good) {
    const auto line = FSettings ? FSettings->FindDisk(name) : std::nullopt;
    if (!line && mode == TListMode::OnlyThoseInSettings) continue;
    const bool isDescribed = line && !line->GetDescription().empty();
    FOffers.Disks.push_back({name, isDescribed ? name + "  " + platform::ToUtf8(line->GetDescription()) : name});
  }
}

void TOldInstallation::SearchManagers(std::string& errors) {
  constexpr std::size_t LongestStub = 100, LastName = 16, FirstName = 32;
  for (const std::string& file : platform::FindFiles(FFolder, "MGR*.DCT")) try {
      const platform::TBytes definition = ReadOldFile(FFolder / file);
      if (definition.size() <= LongestStub) continue;
      const std::string name = ReadManagerName(definition, LastName);
      const std::string number = fs::path(file).stem().string().substr(3);
      if (name.empty()) {
        FBadManagers.push_back(file);
      } else {
        FOffers.Managers.push_back({file, name + ", " + ReadManagerName(definition, FirstName) + "  [" + number + "]"});
      }
    } catch (const platform::EFileError& error) {
      errors += "Error encountered with manager file:  " + std::string(error.what()) + '\n';
    }
}

void TOldInstallation::SearchBallparks(std::string& errors) {
  for (const std::string& file : platform::FindFiles(FFolder, "FL-*.INI")) try {
      const std::string name = ReadOldIniFile(FFolder / file).Get("FIELD", "NAME").value_or("");
      if (!name.empty()) FOffers.Ballparks.push_back({file, platform::ToUtf8(name)});
    } catch (const platform::EFileError& error) {
      errors += "Error in Ballpark file : " + std::string(error.what()) + '\n';
    }
  std::ranges::stable_sort(FOffers.Ballparks, {}, [](const ROffer& park) { return platform::ToUpper(park.Text); });
}

bool TOldInstallation::IsIn(const fs::path& destination) const {
  std::error_code unknown;
  return fs::equivalent(FFolder, destination, unknown);
}

// A disk's folder that was put into the data folder by hand, or renamed there, can still be installed.
ROffers TOldInstallation::GetOffers(const fs::path& destination) const {
  ROffers offers = FOffers;
  if (destination.empty()) return offers;
  for (ROffer& disk : offers.Disks) {
    const std::string name = GetInstalledName(disk.File);
    disk.IsThere = IsIn(destination) ? IsInSettings(destination, name) : IsThere(destination, name);
  }
  MarkWhatIsThere(offers.Managers, destination / ManagersFolder);
  MarkWhatIsThere(offers.Ballparks, destination / BallparksFolder);
  return offers;
}

}  // namespace migration
