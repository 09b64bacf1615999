#include "league/season/transfer/OrganizationDisk.h"

#include "league/season/transfer/EntryNames.h"
#include "league/season/transfer/LeagueFile.h"
#include "league/season/transfer/TrialDisk.h"
#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "platform/Text.h"
#include "storage/disks/CopyOrganization.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/settings/InstalledDisks.h"
#include "storage/teams/Organization.h"

namespace fs = std::filesystem;

namespace season {

namespace {

// A disk has the first three, if only empty ones.
void CopyPlayerFiles(const storage::TDataDisk& source, TTrialDisk& target) {
  for (const std::string_view file : PlayerFileEntries) {
    const platform::TBytes content = platform::ReadIfPresent(source.GetFolder() / file).value_or(platform::TBytes());
    if (!content.empty() || file != PlayerFileEntries.back()) target.Put(platform::ToUpper(file), content);
  }
}

storage::TOrganizationId CopyForLeaguePlay(storage::TOrganization& source, storage::TDataDisk& target) {
  const storage::RSeasonCopy season{.Segment = source.GetSchedule().GetSeasonSettings().SeasonSegment,
                                    .AIM = storage::TAimRecordKind::Initial};
  storage::TOrganization& copy = CopyOrganization(
      source, target, {.Name = source.GetName(), .Abbreviation = source.GetAbbreviation(), .Season = season});
  storage::RSeasonSettings settings = copy.GetSchedule().GetSeasonSettings();
  settings.LeaguePlay = true;
  copy.GetSchedule().SetSeasonSettings(settings);
  SaveDataDisk(target);
  return copy.GetOrganizationId();
}

// The disk is built aside, and comes into the home with its line of the settings.
storage::TOrganizationId InstallCopy(storage::TOrganization& source, storage::TBaseballProfile& profile,
                                     const tDDNameTransObject& names) {
  const platform::TDataLock lock;
  CheckNewDiskName(names.Name);
  SaveDataDisk(source.GetDataDisk());
  platform::TSave save(profile.GetDataFolder());
  profile.Change(save, [&] { RegisterDataDisk(profile, names.Name, names.Description); });

  TTrialDisk trial(names.Name);
  CopyPlayerFiles(source.GetDataDisk(), trial);
  const storage::TOrganizationId id = CopyForLeaguePlay(source, trial.Get());
  const fs::path built = trial.Get().GetFolder();
  platform::RecoverSave(built.parent_path());
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(built)) {
    if (!entry.is_regular_file()) continue;
    save.Write(profile.GetDataFolder() / entry.path().lexically_relative(built.parent_path()),
               platform::GetDisk().Read(entry.path()));
  }
  save.Commit();
  return id;
}

}  // namespace

void CheckNewDiskName(const std::string& name) {
  const std::string shown = '"' + platform::ToUtf8(name) + '"';
  if (!IsDiskName(name)) {
    throw std::invalid_argument(shown + " can't be the name of a data disk. Use up to 8 letters, digits and dashes.");
  }
  if (platform::GetDisk().Exists(storage::TDataDisk(platform::GetDataFolder(), name).GetFolder())) {
    throw std::invalid_argument("There is a data disk " + shown + " already. Choose another name.");
  }
}

void CreateLeaguePlayOrgDisk(TLeagueState& state, storage::TBaseballProfile& profile, const tDDNameTransObject& names) {
  LoadAnew(state, names.Name, InstallCopy(*state.GetOrganization(), profile, names));
}

}  // namespace season
