#include "storage/disks/SaveDataDisk.h"

#include <algorithm>

#include "platform/DataLock.h"
#include "storage/files/RecordFile.h"
#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "storage/teams/ComponentFile.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/PlayerKeys.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

// A file of records of which some are changed. What others have written in it is kept.
template <class TRecord>
class TChangedFile : public TRecordFile<TRecord> {
public:
  explicit TChangedFile(const fs::path& file)
      : TRecordFile<TRecord>(platform::ReadIfPresent(file).value_or(platform::TBytes()), file), FFile(file) {}

  void Save(platform::TSave& save) const { save.Write(FFile, this->GetBytes()); }

private:
  fs::path FFile;
};

// The organization's own comes first.
std::vector<RComponentRecord> GetRecords(const TOrganization& organization) {
  std::vector<RComponentRecord> records = {organization.GetRecord()};
  for (const TComponentKind kind : {TComponentKind::Conference, TComponentKind::Division, TComponentKind::Team}) {
    for (const TBBComponent* component : organization.GetComponents(kind)) records.push_back(component->GetRecord());
  }
  return records;
}

}  // namespace

class TDataDiskSave {
public:
  explicit TDataDiskSave(TDataDisk& disk) : FDisk(disk), FFolder(disk.GetFolder()), FSave(disk.FDataFolder) {}

  void Run() {
    for (const fs::path& folder : FDisk.FDeletedFolders) FSave.Remove(folder);
    SavePlayers();
    SavePlayerSorts();
    for (const auto& organization : FDisk.FOrganizations) {
      if (organization->IsModified()) SaveOrganization(*organization);
    }
    FSave.Commit();
    ClearMarks();
  }

  void ChangeLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change) {
    TLineupCollection lineups = team.LoadLineups();
    change(lineups);
    SaveLineups(team, lineups);
    FSave.Commit();
    team.FLineups.Committed();
    team.LoadLineups() = std::move(lineups);
  }

private:
  void SavePlayers();
  void SaveSeasons();
  void SavePlayerSorts();
  void SaveOrganization(TOrganization& organization);
  void SaveComponents(const TOrganization& organization);
  void SaveTeam(TTeam& team);
  void SaveLineups(TTeam& team, const TLineupCollection& lineups);
  void ClearMarks();

  TDataDisk& FDisk;
  fs::path FFolder;
  platform::TSave FSave;
};

// A disk always has a file of players, though an empty one.
void TDataDiskSave::SavePlayers() {
  if (FDisk.FChangedPlayers.empty() && platform::GetDisk().Exists(FFolder)) return;
  const fs::path file = FFolder / "PLAYERS.DAT";
  TChangedFile<RPlayerRecord> players(file);
  if (players.GetRecordCount() != FDisk.FStoredPlayers) {
    throw platform::EFileError(platform::TFileErrorKind::Other, file,
                               "Another program has added players since it was read.");
  }
  for (const TPlayerId id : FDisk.FChangedPlayers) {
    players.SetRecord(static_cast<std::size_t>(ToInt(id) - 1), FDisk.GetPlayerById(id)->GetRecord());
  }
  players.Save(FSave);
  SaveSeasons();
}

void TDataDiskSave::SaveSeasons() {
  const auto hasSeason = [this](TPlayerId id) { return FDisk.GetPlayerById(id)->GetSeasonStats() != nullptr; };
  if (std::ranges::none_of(FDisk.FChangedPlayers, hasSeason)) return;

  TChangedFile<RBattingRecord> batting(FFolder / "NSTAT.DAT");
  TChangedFile<RPitchingRecord> pitching(FFolder / "PSTAT.DAT");
  TChangedFile<RExtraRecord> extra(FFolder / "XSTAT.DAT");
  for (std::size_t number = 0; number < FDisk.FPlayers.size(); ++number) {
    const TPlayer& player = *FDisk.FPlayers[number];
    const TSeasonStats season = player.GetSeasonStats() ? *player.GetSeasonStats() : TSeasonStats();
    const bool isChanged = FDisk.FChangedPlayers.contains(player.GetId()) && player.GetSeasonStats();
    const bool isInFile = number < batting.GetRecordCount();
    if (isChanged || !isInFile) {
      RBattingRecord record = season.Batting;
      record.PitchingRecord = isInFile ? batting.GetRecord(number).PitchingRecord : 0;
      const bool hasRecord = record.PitchingRecord != 0 && record.PitchingRecord <= pitching.GetRecordCount();
      if (!hasRecord) {
        const bool hasPitched = season.Pitching != RPitchingRecord();
        record.PitchingRecord = static_cast<std::uint16_t>(hasPitched ? pitching.GetRecordCount() + 1 : 0);
      }
      if (record.PitchingRecord != 0) pitching.SetRecord(record.PitchingRecord - 1u, season.Pitching);
      batting.SetRecord(number, record);
    }
    if (isChanged || number >= extra.GetRecordCount()) extra.SetRecord(number, season.Extra);
  }
  batting.Save(FSave);
  pitching.Save(FSave);
  extra.Save(FSave);
}

void TDataDiskSave::SavePlayerSorts() {
  const auto* sorts = FDisk.FPlayerSorts.GetIfLoaded();
  if (!sorts) return;
  TObjWriter writer;
  writer.Object(*sorts);
  FDisk.FPlayerSorts.Save(FSave, FFolder / "PLYRSORT.DAT", writer.TakeBytes());
}

void TDataDiskSave::SaveOrganization(TOrganization& organization) {
  organization.FFiles.Save(FSave);
  for (const auto& team : organization.GetTeams()) {
    if (team->IsModified()) SaveTeam(*team);
  }
  SaveComponents(organization);
  if (organization.FSchedule) organization.FSchedule->Save(FSave);
  if (organization.FStatistics) organization.FStatistics->Save(FSave);
}

void TDataDiskSave::SaveTeam(TTeam& team) {
  if (const auto* roster = team.FRoster.GetIfLoaded()) {
    TObjWriter writer;
    StoreKeyList(writer, FDisk.GetName(), *roster);
    team.FRoster.Save(FSave, team.GetFileName("RS"), writer.TakeBytes());
  }
  if (const auto* lineups = team.FLineups.GetIfLoaded()) SaveLineups(team, *lineups);
}

void TDataDiskSave::SaveLineups(TTeam& team, const TLineupCollection& lineups) {
  TObjWriter writer;
  writer.Object(lineups);
  team.FLineups.Save(FSave, team.GetFileName("LU"), writer.TakeBytes());
}

void TDataDiskSave::SaveComponents(const TOrganization& organization) {
  TComponentFile file(organization.GetFolder());
  const std::vector<RComponentRecord> records = GetRecords(organization);
  for (const auto& [id, stored] : organization.FStored) {
    const auto number = file.FindKey(stored);
    if (number && !std::ranges::count(records, id, &RComponentRecord::Id)) file.DeleteRecord(*number);
  }
  for (const RComponentRecord& record : records) {
    const auto stored = organization.FStored.find(record.Id);
    if (stored != organization.FStored.end() && stored->second == record) continue;
    const auto number = file.FindKey(record);
    if (!number) {
      file.AddRecord(record);
    } else if (stored != organization.FStored.end()) {
      file.UpdateRecord(*number, stored->second, record);
    } else {
      throw platform::EFileError(platform::TFileErrorKind::Other, organization.GetFolder(),
                                 "Another program has added to it since it was read.");
    }
  }
  file.Save(FSave);
}

void TDataDiskSave::ClearMarks() {
  for (const auto& organization : FDisk.FOrganizations) {
    if (!organization->IsModified()) continue;
    organization->FStored.clear();
    for (const RComponentRecord& record : GetRecords(*organization)) organization->FStored.emplace(record.Id, record);
    for (const auto& team : organization->GetTeams()) {
      team->FRoster.Committed();
      team->FLineups.Committed();
      team->FModified = false;
    }
    organization->FFiles.Saved();
    if (organization->FSchedule) organization->FSchedule->Saved();
    if (organization->FStatistics) organization->FStatistics->Saved();
    organization->FModified = false;
  }
  FDisk.FPlayerSorts.Committed();
  FDisk.FStoredPlayers = FDisk.FPlayers.size();
  FDisk.FChangedPlayers.clear();
  FDisk.FDeletedFolders.clear();
  FDisk.FModified = false;
}

void SaveDataDisk(TDataDisk& disk) {
  if (!disk.IsModified()) return;
  platform::TDataLock lock;
  TDataDiskSave(disk).Run();
}

void ChangeSavedLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change) {
  platform::TDataLock lock;
  TDataDiskSave(team.GetOrganization().GetDataDisk()).ChangeLineups(team, change);
}

}  // namespace storage
