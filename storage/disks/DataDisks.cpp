#include "storage/disks/DataDisks.h"

#include <algorithm>
#include <iterator>

#include "platform/DataLock.h"
#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"
#include "storage/season/Boxscore.h"
#include "storage/settings/InstalledDisks.h"

namespace storage {

TDataDiskCollection::TDataDiskCollection(TBaseballProfile& settings) : FSettings(settings) {
  OpenNewDataDisks();
}

void TDataDiskCollection::OpenNewDataDisks() {
  for (const std::string& folder : platform::FindFiles(FSettings.GetDataFolder(), "*.WDD")) {
    try {
      const auto profile = FindDataDiskProfile(FSettings, FSettings.GetDataFolder() / folder);
      if (!profile || FindDataDiskByNumber(profile->Number)) continue;
      platform::FindFiles(FSettings.GetDataFolder() / folder, "*");  // throws when it can't be listed
      OpenDataDisk(FileBaseName(folder));
    } catch (const platform::EFileError& error) {
      FFailures.Keep(error);
    }
  }
}

std::vector<std::string> TDataDiskCollection::TakeFailures(const TDataDisk* disk) {
  std::vector<std::string> failures = FFailures.TakeUntold();
  if (disk) std::ranges::move(disk->GetFailures().TakeUntold(), std::back_inserter(failures));
  return failures;
}

TDataDisk* TDataDiskCollection::FindDataDiskByNumber(int number) const {
  const auto found = std::ranges::find(FDisks, number, [](const auto& disk) { return disk->GetNumber(); });
  return found == FDisks.end() ? nullptr : found->get();
}

TDataDisk* TDataDiskCollection::FindDataDisk(std::string_view name) const {
  const auto found =
      std::ranges::find_if(FDisks, [&](const auto& disk) { return platform::EqualsInAnyCase(disk->GetName(), name); });
  return found == FDisks.end() ? nullptr : found->get();
}

TTeam* TDataDiskCollection::FindTeam(const RTeamKey& key) const {
  const TDataDisk* disk = FindDataDisk(key.Disk);
  if (disk) disk->CheckOrganization(key.Organization);
  const TOrganization* organization = disk ? disk->FindOrganization(key.Organization) : nullptr;
  return organization ? organization->FindTeam(key.Team) : nullptr;
}

TDataDisk* TDataDiskCollection::OpenDataDisk(std::string_view name) {
  auto disk = std::make_unique<TDataDisk>(FSettings.GetDataFolder(), std::string(name));
  const auto profile = FindDataDiskProfile(FSettings, disk->GetFolder());
  if (!profile) return nullptr;
  disk->SetProfile(profile->Number, profile->Description);

  const auto getNumber = [](const auto& other) { return other->GetNumber(); };
  const auto place = std::ranges::lower_bound(FDisks, profile->Number, {}, getNumber);
  if (place != FDisks.end() && getNumber(*place) == profile->Number) {
    *place = std::move(disk);
    return place->get();
  }
  return FDisks.insert(place, std::move(disk))->get();
}

TDataDisk* TDataDiskCollection::CreateUserDataDisk(std::string_view name, std::string_view description) {
  std::string withoutCommas(description);
  std::ranges::replace(withoutCommas, ',', ' ');
  const platform::TDataLock lock;
  platform::TSave save(FSettings.GetDataFolder());
  FSettings.Change(save, [&] { RegisterDataDisk(FSettings, name, withoutCommas); });
  const std::filesystem::path folder = TDataDisk(FSettings.GetDataFolder(), std::string(name)).GetFolder();
  if (platform::GetDisk().Exists(folder)) return nullptr;
  for (const char* file : {"PLAYERS.DAT", "PSTAT.DAT", "NSTAT.DAT"}) save.Write(folder / file, {});
  save.Commit();
  return OpenDataDisk(name);
}

void TDataDiskCollection::RemoveDataDisk(TDataDisk& disk) {
  const platform::TDataLock lock;
  platform::TSave save(FSettings.GetDataFolder());
  save.Remove(disk.GetFolder());
  if (!disk.IsOfficialDisk()) FSettings.Change(save, [&] { UnregisterDataDisk(FSettings, disk.GetNumber()); });
  save.Commit();
  std::erase_if(FDisks, [&](const auto& other) { return other.get() == &disk; });
}

void TDataDiskCollection::CloseAllDataDisks() {
  for (const auto& disk : FDisks) disk->Close();
}

std::vector<std::unique_ptr<TDataDisk>> TDataDiskCollection::ReplaceAllDataDisks() {
  std::vector<std::unique_ptr<TDataDisk>> former = std::move(FDisks);
  FDisks.clear();
  for (const auto& disk : former) {
    FDisks.push_back(std::make_unique<TDataDisk>(FSettings.GetDataFolder(), disk->GetName()));
    FDisks.back()->SetProfile(disk->GetNumber(), disk->GetDescription());
    FDisks.back()->GetFailures() = disk->GetFailures();  // the user knows them already
  }
  return former;
}

}  // namespace storage
