#include "storage/disks/SaveDataDisk.h"

#include <algorithm>
#include <utility>

#include "platform/DataLock.h"
#include "storage/files/RecordFile.h"
#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/OrganizationGroup.h"
#include "storage/teams/PlayerKeys.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

// A file of records of which some are changed. Changes that others have written to it are kept.
template <class TRecord>
class TChangedFile : public RDFSFile<TRecord> {
public:
  explicit TChangedFile(const fs::path& file)
      : RDFSFile<TRecord>(platform::ReadIfPresent(file).value_or(platform::TBytes()), file), FFile(file) {}

  // With the fields that the file has now, unless they were changed here.
  TRecord Merge(const TRecord& before, const TRecord& mine, const TRecord& theirs) const {
    const std::optional<TRecord> merged = MergeChanges(before, mine, theirs);
    if (!merged) platform::ThrowConflict(FFile);
    return *merged;
  }

  // Without an earlier version, or when the file has none, the record is written as it is.
  void Change(std::size_t number, const TRecord* before, const TRecord& mine) {
    const bool isMerged = before && number < this->DFSFileRecordCount();
    this->DFSFileWrite(number, isMerged ? Merge(*before, mine, this->DFSFileReadRecord(number)) : mine);
  }

  void Save(platform::TSave& save) const { save.Write(FFile, this->GetBytes()); }

private:
  fs::path FFile;
};

// The three files of the seasons that the cards were made from.
class TChangedSeasons {
public:
  explicit TChangedSeasons(const fs::path& folder)
      : FBatting(folder / "NSTAT.DAT"), FPitching(folder / "PSTAT.DAT"), FExtra(folder / "XSTAT.DAT") {}

  // The files have no gaps: a player whom they lack gets his records, though he is unchanged.
  void Fill(std::size_t number, const TSeasonStats& season) {
    if (number >= FBatting.DFSFileRecordCount()) ChangeBattingAndPitching(number, nullptr, season);
    if (number >= FExtra.DFSFileRecordCount()) FExtra.DFSFileWrite(number, season.Extra);
  }

  void Change(std::size_t number, const TSeasonStats* before, const TSeasonStats& season) {
    ChangeBattingAndPitching(number, before, season);
    FExtra.Change(number, before ? &before->Extra : nullptr, season.Extra);
  }

  void Save(platform::TSave& save) const {
    FBatting.Save(save);
    FPitching.Save(save);
    FExtra.Save(save);
  }

private:
  // Where his pitching record lies is the file's business.
  void ChangeBattingAndPitching(std::size_t number, const TSeasonStats* before, const TSeasonStats& season) {
    std::size_t place = number < FBatting.DFSFileRecordCount() ? FBatting.DFSFileReadRecord(number).PitchingRecord : 0;
    if (place == 0 || place > FPitching.DFSFileRecordCount()) {
      place = season.Pitching != RPitchingRecord() ? FPitching.DFSFileRecordCount() + 1 : 0;
    }
    if (place != 0) FPitching.Change(place - 1, before ? &before->Pitching : nullptr, season.Pitching);

    RBattingRecord batting = season.Batting;
    if (before && number < FBatting.DFSFileRecordCount()) {
      batting.PitchingRecord = before->Batting.PitchingRecord;
      batting = FBatting.Merge(before->Batting, batting, FBatting.DFSFileReadRecord(number));
    }
    batting.PitchingRecord = static_cast<std::uint16_t>(place);
    FBatting.DFSFileWrite(number, batting);
  }

  TChangedFile<RBattingRecord> FBatting;
  TChangedFile<RPitchingRecord> FPitching;
  TChangedFile<RExtraRecord> FExtra;
};

// The organization's own comes first.
std::vector<RComponentRecord> GetRecords(const TOrganization& organization) {
  std::vector<RComponentRecord> records = {organization.GetRecord()};
  for (const TComponentKind kind : {TComponentKind::Conference, TComponentKind::Division, TComponentKind::Team}) {
    for (const TBBComponent* component : organization.CreateComponentList(kind))
      records.push_back(component->GetRecord());
  }
  return records;
}

}  // namespace

class TDataDiskSave {
public:
  explicit TDataDiskSave(TDataDisk& disk) : FDisk(disk), FFolder(disk.GetFolder()), FSave(disk.FDataFolder) {
    if (disk.FHadFolder) FSave.Expect(FFolder);  // it can be moved away at any moment
  }

  void Run(const TMoreToSave& more) {
    Plan(more);
    FSave.Commit();
    ClearModified();
  }

  bool IsNeeded() {
    Plan({});
    return FSave.IsNeeded();
  }

  void ChangeLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change) {
    TLineupCollection lineups = team.LoadLineups();
    change(lineups);
    try {
      CheckIsStored(team, TOrganizationGroup(team.GetOrganization().GetFolder()));
      SaveLineups(team, lineups);
    } catch (const platform::EFileError& error) {
      if (error.GetKind() == platform::TFileErrorKind::Conflict) team.FLineups = {};
      throw;
    }
    FSave.Commit();
    team.FLineups.Committed();
    team.LoadLineups() = std::move(lineups);
  }

private:
  void Plan(const TMoreToSave& more);
  void WriteChangedPlayers();
  void SaveSeasons();
  void SavePlayerSort();
  void SaveOrganization(TOrganization& organization);
  void WriteComponentFile(const TOrganization& organization, TOrganizationGroup& file);
  static void CheckIsStored(const TBBComponent& component, const TOrganizationGroup& file);
  void SaveTeam(TTeam& team);
  void SaveLineups(TTeam& team, const TLineupCollection& lineups);
  void ClearModified();

  TDataDisk& FDisk;
  fs::path FFolder;
  platform::TSave FSave;
};

void TDataDiskSave::Plan(const TMoreToSave& more) {
  if (FDisk.FHadFolder && !platform::GetDisk().Exists(FFolder)) platform::ThrowConflict(FFolder);
  for (const fs::path& folder : FDisk.FDeletedFolders) FSave.Remove(folder);
  WriteChangedPlayers();
  SavePlayerSort();
  for (const auto& organization : FDisk.FOrganizations) {
    if (organization->IsModified()) SaveOrganization(*organization);
  }
  if (more) more(FSave);
}

// A disk always has a file of players, though an empty one.
void TDataDiskSave::WriteChangedPlayers() {
  if (FDisk.FChangedPlayers.empty() && platform::GetDisk().Exists(FFolder)) return;
  const fs::path file = FFolder / "PLAYERS.DAT";
  TChangedFile<RPlayerRecord> players(file);
  const std::size_t stored = FDisk.FStoredPlayers, inFile = players.DFSFileRecordCount();
  const bool haveBothAdded = inFile > stored && FDisk.FPlayers.size() > stored;
  if (inFile < stored || haveBothAdded) platform::ThrowConflict(file);
  for (const auto& [id, before] : FDisk.FChangedPlayers) {
    const auto number = static_cast<std::size_t>(ToInt(id) - 1);
    RPlayerRecord record = FDisk.GetPlayerById(id)->GetRecord();
    if (number < stored) {
      const auto theirs = FDisk.MakePlayer(id, players.DFSFileReadRecord(number), nullptr);  // as it would be read
      record = players.Merge(before.GetRecord(), record, theirs->GetRecord());
    }
    players.DFSFileWrite(number, record);
  }
  players.Save(FSave);
  SaveSeasons();
}

void TDataDiskSave::SaveSeasons() {
  const auto hasSeason = [this](const auto& change) { return FDisk.GetPlayerById(change.first)->GetSeasonStats(); };
  if (std::ranges::none_of(FDisk.FChangedPlayers, hasSeason)) return;

  TChangedSeasons seasons(FFolder);
  for (std::size_t number = 0; number < FDisk.FPlayers.size(); ++number) {
    const TSeasonStats* season = FDisk.FPlayers[number]->GetSeasonStats();
    const auto before = FDisk.FChangedPlayers.find(FDisk.FPlayers[number]->GetId());
    if (season && before != FDisk.FChangedPlayers.end()) {
      seasons.Change(number, number < FDisk.FStoredPlayers ? before->second.GetSeasonStats() : nullptr, *season);
    } else {
      seasons.Fill(number, season ? *season : TSeasonStats());
    }
  }
  seasons.Save(FSave);
}

void TDataDiskSave::SavePlayerSort() {
  const auto* sorts = FDisk.FPlayerSorts.GetIfLoaded();
  if (!sorts || (sorts->GetSymbols().empty() && !platform::ReadIfPresent(FFolder / "PLYRSORT.DAT"))) return;
  TObjWriter writer;
  writer.Object(*sorts);
  FDisk.FPlayerSorts.Save(FSave, FFolder / "PLYRSORT.DAT", writer.TakeBytes());
}

void TDataDiskSave::SaveOrganization(TOrganization& organization) {
  TOrganizationGroup components(organization.GetFolder());
  CheckIsStored(organization, components);
  organization.FFiles.Save(FSave);
  for (const auto& team : organization.GetTeams()) {
    if (!team->IsModified()) continue;
    CheckIsStored(*team, components);
    SaveTeam(*team);
  }
  WriteComponentFile(organization, components);
  if (organization.FSchedule) organization.FSchedule->SaveSchedule(FSave);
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

// Records that were read must still be there, and the ids of new ones must still be free.
void TDataDiskSave::CheckIsStored(const TBBComponent& component, const TOrganizationGroup& file) {
  const TOrganization& organization = component.GetOrganization();
  const auto number = file.FindKey(component.GetRecord());
  const bool isThere = number && file.GetRecord(*number).Kind == component.GetKind();
  if (organization.FStored.contains(component.GetId()) ? !isThere : number.has_value()) {
    platform::ThrowConflict(organization.GetFolder() / "ORG.DAT");
  }
}

void TDataDiskSave::WriteComponentFile(const TOrganization& organization, TOrganizationGroup& file) {
  const fs::path path = organization.GetFolder() / "ORG.DAT";
  for (const auto& [id, stored] : organization.FStored) {
    const auto number = file.FindKey(stored);
    if (!number || organization.FindComponent(id)) continue;
    if (ToRecordBytes(file.GetRecord(*number)) != ToRecordBytes(stored)) platform::ThrowConflict(path);
    file.DeleteRecord(*number);
  }
  for (const RComponentRecord& record : GetRecords(organization)) {
    const auto stored = organization.FStored.find(record.Id);
    if (stored != organization.FStored.end() && stored->second == record) continue;
    CheckIsStored(*organization.FindComponent(record.Id), file);
    if (const auto number = file.FindKey(record)) {
      const auto merged = MergeChanges(stored->second, record, file.GetRecord(*number));
      if (!merged) platform::ThrowConflict(path);
      file.UpdateRecord(*number, *merged);
    } else {
      file.AddRecord(record);
    }
  }
  file.Save(FSave);
}

void TDataDiskSave::ClearModified() {
  for (const auto& organization : FDisk.FOrganizations) {
    if (!organization->IsModified()) continue;
    organization->FStored.clear();
    for (const RComponentRecord& record : GetRecords(*organization)) organization->FStored.emplace(record.Id, record);
    for (const auto& team : organization->GetTeams()) {
      if (!std::exchange(team->FModified, false)) continue;
      team->FRoster.Committed();
      team->FLineups.Committed();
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
  FDisk.FHadFolder = true;
  FDisk.FModified = false;
  FDisk.FUnsavedLosses.clear();
}

void SaveDataDisk(TDataDisk& disk, const TMoreToSave& more) {
  if (!disk.IsModified() && !more) return;
  platform::TDataLock lock;
  TDataDiskSave(disk).Run(more);
}

bool HasChanges(TDataDisk& disk) try {
  if (!disk.IsModified()) return false;
  platform::TDataLock lock;
  return TDataDiskSave(disk).IsNeeded();
} catch (const std::exception&) {
  return true;  // which SaveDataDisk will report
}

void ChangeSavedLineups(TTeam& team, const std::function<void(TLineupCollection&)>& change) {
  platform::TDataLock lock;
  TDataDiskSave(team.GetOrganization().GetDataDisk()).ChangeLineups(team, change);
}

}  // namespace storage
