#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "storage/files/Failures.h"
#include "storage/files/Ids.h"
#include "storage/files/Symbols.h"
#include "storage/files/WholeFile.h"
#include "storage/teams/Player.h"
#include "storage/teams/PlayerSort.h"

namespace storage {

class TOrganization;

// One installed set of players: the folder NAME.WDD in the data folder. Its organizations have their own folders in it.
// Players and organizations are read when they are first needed. SaveDataDisk writes what was changed.
class TDataDisk {
public:
  static constexpr int PlayerLimit = 5000;

  // The name is that of a folder, without dots. A disk whose folder isn't there yet is a new, empty one.
  TDataDisk(std::filesystem::path dataFolder, std::string name);
  ~TDataDisk();
  TDataDisk(const TDataDisk&) = delete;
  TDataDisk& operator=(const TDataDisk&) = delete;

  const std::string& GetName() const { return FName; }
  std::string GetNameOrNone() const { return FName.empty() ? "(None)" : FName; }
  std::filesystem::path GetFolder() const;
  int GetNumber() const { return FNumber; }  // of its line in the settings file
  std::string GetDescription() const { return FDescription.empty() ? "Unknown" : FDescription; }
  void SetProfile(int number, std::string_view description);  // before players are added: it is their origin
  bool IsOfficialDisk() const { return FNumber <= 32767; }    // numbers from 32768 up are the users'

  const std::vector<std::unique_ptr<TPlayer>>& GetPlayers() const;  // the player with id n is the one at n - 1
  const TPlayer* GetPlayerById(TPlayerId id) const;                 // none for an id that isn't there
  TPlayer* EditPlayer(TPlayerId id);                                // marks him to be saved
  bool IsFull() const;

  // The disk's player with the same original card, no matter how many disks it was copied through.
  const TPlayer* FindSamePlayer(const RPlayerRecord& record) const;
  // None when he is there already or the disk is full.
  TPlayer* AddPlayer(const RPlayerRecord& record, std::shared_ptr<const TSeasonStats> season = nullptr);

  // Lists of players that the user has put in order and named.
  const TSymbolCollection<TSavePlayerSort>& GetPlayerSorts() const { return LoadPlayerSorts(); }
  TSymbolCollection<TSavePlayerSort>& EditPlayerSorts();  // marks the disk

  // By ascending id. One that can't be read is left out, and its number stays taken.
  const std::vector<std::unique_ptr<TOrganization>>& GetOrganizations() const;
  TOrganization* FindOrganization(TOrganizationId id) const;
  void CheckOrganization(TOrganizationId id) const;  // throws the error for which it was left out
  TOrganization& CreateOrganization(std::string_view name, std::string_view abbreviation = "");
  void RemoveOrganization(TOrganization& organization);  // its folder goes with the next save

  // Forgets all that was read, and changes that weren't saved.
  void Close();

  // About organizations, rosters and lineups that couldn't be read and were skipped.
  TFailures& GetFailures() const { return FFailures; }

  // A read-only disk refuses every change with an exception.
  void SetWritable(bool on) { FWritable = on; }
  void MarkModified();
  bool IsModified() const { return FModified; }

  // What the user has deleted since the last save, in words for him. Until the next save he can undo it by reading the
  // disk again, so ask him before any save that he didn't ask for.
  void AddUnsavedLoss(std::string loss) { FUnsavedLosses.push_back(std::move(loss)); }
  const std::vector<std::string>& GetUnsavedLosses() const { return FUnsavedLosses; }

private:
  friend class TDataDiskSave;
  friend class TOrganization;

  std::unique_ptr<TPlayer> MakePlayer(TPlayerId id, RPlayerRecord record,
                                      std::shared_ptr<const TSeasonStats> season) const;
  void LoadPlayers() const;
  void LoadOrganizations() const;
  TSymbolCollection<TSavePlayerSort>& LoadPlayerSorts() const;

  std::filesystem::path FDataFolder;
  std::string FName;
  int FNumber = 0;
  std::string FDescription;
  bool FWritable = true;
  bool FModified = false;
  std::vector<std::string> FUnsavedLosses;
  mutable bool FHadFolder = false;  // when something was last read or saved
  mutable TFailures FFailures;

  mutable bool FPlayersLoaded = false;
  mutable std::vector<std::unique_ptr<TPlayer>> FPlayers;
  mutable std::size_t FStoredPlayers = 0;        // those in the file
  std::map<TPlayerId, TPlayer> FChangedPlayers;  // as they were before
  mutable TWholeFile<TSymbolCollection<TSavePlayerSort>> FPlayerSorts;

  mutable bool FOrganizationsLoaded = false;
  mutable int FLastOrganization = 0;  // the highest number that a folder has
  mutable std::vector<std::unique_ptr<TOrganization>> FOrganizations;
  mutable std::map<TOrganizationId, platform::EFileError> FUnreadable;
  std::vector<std::filesystem::path> FDeletedFolders;
};

}  // namespace storage
