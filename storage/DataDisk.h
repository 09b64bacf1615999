#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "storage/Ids.h"
#include "storage/Player.h"

namespace storage {

class TOrganization;

// One installed set of players: the folder NAME.WDD under the data folder, with its organizations in folders of their
// own. Players and organizations are read when they are first asked for.
class TDataDisk {
public:
  TDataDisk(std::filesystem::path dataFolder, std::string name);
  ~TDataDisk();

  const std::string& GetName() const { return FName; }
  std::filesystem::path GetFolder() const;
  int GetNumber() const { return FNumber; }                           // of its line in the settings file
  const std::string& GetDescription() const { return FDescription; }  // "Unknown" when there is none
  void SetProfile(int number, std::string description);

  const std::vector<std::unique_ptr<TPlayer>>& GetPlayers() const;  // the player with id n is the one at n - 1
  const TPlayer* GetPlayerById(TPlayerId id) const;                 // none for an id that isn't there
  TPlayer* EditPlayer(TPlayerId id);                                // marks him to be saved

  const std::vector<std::unique_ptr<TOrganization>>& GetOrganizations() const;  // by ascending id
  TOrganization* FindOrganization(TOrganizationId id) const;

  // A read-only disk refuses every change with an exception.
  bool IsWritable() const { return FWritable; }
  void SetWritable(bool on) { FWritable = on; }
  void MarkModified();
  bool IsModified() const { return FModified; }

private:
  std::filesystem::path FDataFolder;
  std::string FName;
  int FNumber = 0;
  std::string FDescription;
  bool FWritable = true;
  bool FModified = false;
  mutable bool FPlayersLoaded = false;
  mutable std::vector<std::unique_ptr<TPlayer>> FPlayers;
  std::vector<TPlayerId> FChangedPlayers;
  mutable bool FOrganizationsLoaded = false;
  mutable std::vector<std::unique_ptr<TOrganization>> FOrganizations;
};

}  // namespace storage
