#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace storage {

void TOrganization::ChangeWhole(const std::function<void()>& change) {
  std::vector<RComponentRecord> records = {FRecord};
  for (const auto& team : FTeams) records.push_back(team->GetRecord());
  TFolderFiles files = FFiles;
  const auto undoStatistics = GetStatistics().MakeUndo();
  const auto undoSchedule = FSchedule ? FSchedule->MakeUndo() : [this] { FSchedule.reset(); };
  const bool wasModified = FModified, wasDiskModified = FDisk.FModified;
  try {
    change();
  } catch (...) {
    for (const RComponentRecord& record : records) {
      if (TBBComponent* component = FindComponent(record.Id)) component->FRecord = record;
    }
    FFiles = std::move(files);
    undoStatistics();
    undoSchedule();
    FModified = wasModified;
    FDisk.FModified = wasDiskModified;
    throw;
  }
}

}  // namespace storage
