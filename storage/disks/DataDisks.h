#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "storage/settings/Profile.h"
#include "storage/teams/DataDisk.h"

namespace storage {

struct RTeamKey;
class TTeam;

// The installed data disks, by ascending number. A program has one such list; destroy everything that refers to a
// disk, or to something on it, before the list. Folders that aren't in the settings or can't be opened are left
// out.
class TDataDiskCollection {
public:
  explicit TDataDiskCollection(TBaseballProfile& settings);

  const TBaseballProfile& GetSettings() const { return FSettings; }
  const std::vector<std::unique_ptr<TDataDisk>>& GetDataDiskList() const { return FDisks; }
  TDataDisk* FindDataDiskByNumber(int number) const;
  TDataDisk* FindDataDisk(std::string_view name) const;
  TTeam* FindTeam(const RTeamKey& key) const;

  // Messages that the user hasn't seen yet: about disks that were left out, and about unreadable parts of this one.
  std::vector<std::string> TakeFailures(const TDataDisk* disk);

  // Adds a disk that was installed since, in place of any with the same number. Null if it isn't in the settings.
  TDataDisk* OpenDataDisk(std::string_view name);
  void OpenNewDataDisks();  // all that other programs have added meanwhile; those that are open stay as they are

  // Creates an empty disk for the user. Null if there is a folder with that name. An impossible name throws, with a
  // message for the user, like every other failure; then nothing is left behind.
  TDataDisk* CreateUserDataDisk(std::string_view name, std::string_view description);

  void RemoveDataDisk(TDataDisk& disk);  // with its folder, at once
  void CloseAllDataDisks();              // they are read again when needed

  // The same, but the caller gets the old disks, so everything that refers to them stays valid.
  std::vector<std::unique_ptr<TDataDisk>> ReplaceAllDataDisks();

private:
  TBaseballProfile& FSettings;
  std::vector<std::unique_ptr<TDataDisk>> FDisks;
  TFailures FFailures;
};

}  // namespace storage
