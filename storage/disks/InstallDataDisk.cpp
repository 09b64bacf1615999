#include "storage/disks/InstallDataDisk.h"

#include <algorithm>
#include <cstdlib>
#include <map>

#include "platform/DataLock.h"
#include "platform/Text.h"
#include "storage/disks/ConvertLeagues.h"
#include "storage/files/Fingerprint.h"
#include "storage/settings/Profile.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/PlayerFiles.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

constexpr std::size_t NameLimit = 8;

bool IsFolderName(std::string_view name) {
  const auto isPlain = [](char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
  };
  return !name.empty() && name.size() <= NameLimit && isPlain(name.front()) &&
         std::ranges::all_of(name, [&](char c) { return isPlain(c) || c == '-'; });
}

fs::path GetDiskFolder(const TBaseballProfile& settings, std::string_view name) {
  return settings.GetDataFolder() / (std::string(name) + ".WDD");
}

// The registered disks: those of the settings, and those that the source itself brings. A number that the settings have
// for another disk stays with that one.
std::vector<TDDProfile> ReadProfiles(const TBaseballProfile& settings, const fs::path& source,
                                     const std::string& extension) {
  std::vector<TDDProfile> profiles = ReadDataDiskProfiles(settings);
  for (TDDProfile& profile : ReadDataDiskProfiles(TGenericProfile(source / (extension + ".INI")))) {
    const auto known = std::ranges::find(profiles, profile.Number, &TDDProfile::Number);
    if (known == profiles.end()) {
      profiles.push_back(std::move(profile));
    } else if (platform::EqualsInAnyCase(known->Folder, profile.Folder)) {
      *known = std::move(profile);
    }
  }
  std::erase_if(profiles, [](const TDDProfile& profile) { return !IsFolderName(profile.Folder); });
  std::ranges::stable_sort(profiles, {}, &TDDProfile::Number);
  return profiles;
}

// The files of a source, each read once however many disks ask for it.
class TTestedFileList {
public:
  explicit TTestedFileList(fs::path folder) : FFolder(std::move(folder)) {}

  bool Match(const TDDProfile::RSourceFile& file) {
    const std::optional<RFileFingerprint>& found = Read(file.Name);
    if (!found) return false;
    // A date may have moved by a day on its way through time zones.
    if (file.Date && std::abs(DaysBetween(*file.Date, found->Date)) > 1) return false;
    return !file.Checksum || *file.Checksum == found->Checksum;
  }

private:
  const std::optional<RFileFingerprint>& Read(const std::string& name) {
    const auto [entry, isNew] = FFiles.try_emplace(platform::ToUpper(name));
    if (!isNew || !platform::IsPlainFileName(name)) return entry->second;
    try {
      entry->second = GetFileFingerprint(FFolder / name);
    } catch (const platform::EFileError&) {  // then it isn't the file that is looked for
    }
    return entry->second;
  }

  fs::path FFolder;
  std::map<std::string, std::optional<RFileFingerprint>> FFiles;
};

std::optional<TDDProfile> FindRegisteredDisk(const std::vector<TDDProfile>& profiles, const fs::path& source,
                                             int year) {
  TTestedFileList files(source);
  for (const TDDProfile& profile : profiles) {
    const auto matches = [&](const TDDProfile::RSourceFile& file) { return files.Match(file); };
    if (profile.Year == year && std::ranges::all_of(profile.SourceFiles, matches)) return profile;
  }
  return std::nullopt;
}

// The season's own files. Some sources also have players that were worked over, and figures that not all seasons have.
// Gives the number of players.
std::size_t CopySeasonFiles(platform::TSave& save, const RInstallOffer& offer, const fs::path& target) {
  const std::string extension = '.' + offer.Season.Extension;
  TPlayerFiles::RNames names = TPlayerFiles::GetNames(offer.SourceFolder);
  if (!platform::GetDisk().Exists(names.Players)) names.Players.replace_extension(extension);
  names.Batting.replace_extension(extension);
  names.Pitching.replace_extension(extension);
  const TPlayerFiles files(names);
  if (files.GetCount() > TDataDisk::PlayerLimit) {
    throw platform::EFileError(platform::TFileErrorKind::Damaged, names.Players,
                               "It has more players than a data disk holds.");
  }
  files.Save(save, TPlayerFiles::GetNames(target));
  return files.GetCount();
}

}  // namespace

RInstallOffer EvaluateFolder(TBaseballProfile& settings, const fs::path& folder) {
  RInstallOffer offer;
  const auto season = CheckInstallDisk(folder);
  if (!season) return offer;
  offer.InstallState = RInstallOffer::TState::Installable;
  offer.SourceFolder = folder;
  offer.Season = *season;
  offer.MatchedProfile = FindRegisteredDisk(ReadProfiles(settings, folder, season->Extension), folder, season->Year);
  if (offer.MatchedProfile) {
    offer.Folder = offer.MatchedProfile->Folder;
    offer.Description = offer.MatchedProfile->Description;
    if (FindDataDiskProfile(settings, GetDiskFolder(settings, offer.Folder))) {
      offer.InstallState = RInstallOffer::TState::Installed;
    }
  } else {
    const std::string year = std::to_string(season->Year);
    offer.Folder = "U-" + year;
    offer.Description = year + " Season";
  }
  return offer;
}

std::optional<std::string> ValidateFolderName(const TBaseballProfile& settings, std::string_view name) {
  if (!IsFolderName(name)) {
    return "An invalid directory name is specified.\r\nStandard format: \"U-\" followed by up to 6 characters";
  }
  if (platform::GetDisk().Exists(GetDiskFolder(settings, name))) {
    return "Folder name \"" + std::string(name) + "\" already used. Please use a different folder name.";
  }
  return std::nullopt;
}

void InstallDataDisk(TBaseballProfile& settings, const RInstallOffer& offer) {
  const fs::path target = GetDiskFolder(settings, offer.Folder);
  platform::TDataLock lock;
  platform::TSave save(settings.GetDataFolder());
  if (!platform::FindFiles(target, "*").empty()) {
    throw platform::EFileError(platform::TFileErrorKind::Other, target, "A folder with that name already exists.");
  }
  const std::size_t players = CopySeasonFiles(save, offer, target);
  ConvertDosLeagues(save, {offer.SourceFolder, offer.Season, target, offer.MatchedProfile.has_value(), players});
  settings.Change(save, [&] {
    if (offer.MatchedProfile) return offer.MatchedProfile->Save(settings);
    RegisterDataDisk(settings, offer.Folder, offer.Description);
  });
  save.Commit();
}

}  // namespace storage
