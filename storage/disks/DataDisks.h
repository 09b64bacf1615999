#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "storage/settings/Profile.h"
#include "storage/teams/DataDisk.h"

namespace storage {

struct RTeamKey;
class TTeam;

// The installed data disks, by ascending number. A program has one such list; everything that refers to a disk, or to
// something on it, is destroyed before it. Folders that the settings don't know aren't in it, nor those that can't be
// opened.
class TDataDiskCollection {
public:
  explicit TDataDiskCollection(TBaseballProfile& settings);

  const std::vector<std::unique_ptr<TDataDisk>>& GetDataDiskList() const { return FDisks; }
  TDataDisk* FindDataDiskByNumber(int number) const;
  TDataDisk* FindDataDisk(std::string_view name) const;
  TTeam* FindTeam(const RTeamKey& key) const;

  // What the user hasn't been told yet of disks that were left out, and of what was passed over on this one.
  std::vector<std::string> TakeFailures(const TDataDisk* disk);

  // Takes up a disk that was installed meanwhile. One of the same number ends. None when the settings don't know it.
  TDataDisk* OpenDataDisk(std::string_view name);
  void OpenNewDataDisks();  // all that other programs have added meanwhile; those that are open stay as they are

  // A new, empty disk of the user's own. None when there is a folder of that name. A name that no disk can have throws
  // with a message for the user, like every other failure; nothing is left then.
  TDataDisk* CreateUserDataDisk(std::string_view name, std::string_view description);

  void RemoveDataDisk(TDataDisk& disk);  // with its folder, at once
  void CloseAllDataDisks();              // what is asked for next is read again

  // The same, but the disks as they were live on with the caller, and what refers to them.
  std::vector<std::unique_ptr<TDataDisk>> ReplaceAllDataDisks();

private:
  TBaseballProfile& FSettings;
  std::vector<std::unique_ptr<TDataDisk>> FDisks;
  TFailures FFailures;
};

}  // namespace storage
