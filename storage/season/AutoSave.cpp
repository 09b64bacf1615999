#include "storage/season/AutoSave.h"

#include "platform/DataLock.h"
#include "platform/Files.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace fs = std::filesystem;

namespace storage {

void AutoSaveSchedule(const TOrganization& organization) {
  platform::TDataLock lock;
  const fs::path folder = organization.GetFolder();
  platform::TSave save(organization.GetDataDisk().GetFolder().parent_path());
  save.Expect(folder);
  for (const char* pattern : {"Schedule.Org", "????????.I00", "????????.DAT"}) {
    for (std::string name : platform::FindFiles(folder, pattern)) {
      platform::TBytes content = platform::GetDisk().Read(folder / name);
      name.back() = '_';
      save.Write(folder / name, std::move(content));
    }
  }
  save.Commit();
}

void DeleteAutoSaveFiles(const TOrganization& organization) {
  platform::TDataLock lock;
  const fs::path folder = organization.GetFolder();
  for (const std::string& name : platform::FindFiles(folder, "????????.??_")) platform::GetDisk().Remove(folder / name);
}

}  // namespace storage
