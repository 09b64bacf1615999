#include "storage/InjuryFile.h"

#include "storage/DataDisk.h"
#include "storage/Organization.h"
#include "storage/RecordFile.h"
#include "storage/Schedule.h"

namespace storage {

namespace {

constexpr std::string_view StatusFile = "PLYRAPM.DAT", InjuryFile = "PlyrInj.Dat";

TRecordFile<RInjury> ReadInjuries(const TOrganization& organization) {
  const TFolderFiles& files = organization.GetFiles();
  return {files.Read(InjuryFile).value_or(platform::TBytes()), files.GetPath(InjuryFile)};
}

}  // namespace

TAPMManager::TFile& TAPMManager::Load() const {
  if (!FFile) {
    const TFolderFiles& files = FSchedule.GetOrganization().GetFiles();
    const RIndexForm byKindAndPlayer{.Parts = {{.At = 2, .Type = TKeyType::Byte}, {.At = 0}}};
    FFile.emplace(files.Read(StatusFile), files.GetPath(StatusFile), std::vector{byKindAndPlayer});
  }
  return *FFile;
}

TAPMManager::TFile& TAPMManager::Begin() {
  TFile& file = Load();
  FSchedule.GetOrganization().MarkModified();
  FModified = true;
  if (!file.GetOrder().empty()) return file;
  for (const auto& player : FSchedule.GetOrganization().GetDataDisk().GetPlayers()) {
    file.AddRecord(APMInitRecord(*player, FSchedule.GetSeasonSettings()));
  }
  return file;
}

std::optional<TPlayerAPMStatus> TAPMManager::Find(TPlayerId player, TAimRecordKind kind) const {
  const auto number = Load().FindKey({.Player = player, .Kind = kind});
  if (!number) return std::nullopt;
  TPlayerAPMStatus status = Load().GetRecord(*number);
  if (status.Form == 0 || status.Form > 127) {  // of an earlier form, which had less in it
    status.Form = 1;
    status.Allowance = status.AllowanceUsed = 0;
    status.Reserved = 0;
    status.Rest = {};
  }
  return status;
}

TPlayerAPMStatus TAPMManager::GetPlayerStatus(const TPlayer& player, TAimRecordKind kind) const {
  if (kind == TAimRecordKind::Current) {
    if (const auto current = Find(player.GetId(), kind)) return *current;
  }
  const RSeasonSettings& settings = FSchedule.GetSeasonSettings();
  auto initial = Find(player.GetId(), TAimRecordKind::Initial);
  if (initial) {
    initial->BattersLimit = APMBattersFacedLimit(player, settings.PitcherDurability);
  } else {
    initial = APMInitRecord(player, settings);
  }
  initial->Kind = kind;
  return *initial;
}

void TAPMManager::SaveStatus(const TPlayerAPMStatus& status) {
  TFile& file = Begin();
  if (const auto number = file.FindKey(status)) {
    file.UpdateRecord(*number, status);
  } else {
    file.AddRecord(status);
  }
}

void TAPMManager::DeleteCurrentRecords() {
  while (const auto number = Load().FindNearest({.Kind = TAimRecordKind::Current})) Begin().DeleteRecord(*number);
}

void TAPMManager::DeleteFiles() {
  FSchedule.GetOrganization().GetFiles().Remove("PLYRAPM.*");
  FFile.reset();
  FModified = false;
}

void TAPMManager::UpdateBattersLimits() {
  for (const auto& player : FSchedule.GetOrganization().GetDataDisk().GetPlayers()) {
    auto current = Find(player->GetId(), TAimRecordKind::Current);
    if (!current) continue;
    current->BattersLimit = APMBattersFacedLimit(*player, FSchedule.GetSeasonSettings().PitcherDurability);
    SaveStatus(*current);
  }
}

void TAPMManager::RecomputeInitialPositionPlayers(const std::vector<const TPlayer*>& players, bool fullSeason) {
  for (const TPlayer* player : players) {
    if (player->GetPrimaryPosition() == ToInt(TPosition::Pitcher)) continue;
    TPlayerAPMStatus status = GetPlayerStatus(*player, TAimRecordKind::Initial);
    APMInitPositionPlayer(status, *player, FSchedule.GetSeasonSettings(), fullSeason);
    SaveStatus(status);
  }
}

void TAPMManager::CopyTo(TAPMManager& target, TAimRecordKind kind) const {
  const int daysPlayed = FSchedule.GetCurrentDay() + 1;
  const auto rebase = [=](std::int16_t& day) {
    if (day != TPlayerAPMStatus::NoDay) day = static_cast<std::int16_t>(day - daysPlayed);
  };
  for (const auto& player : target.FSchedule.GetOrganization().GetDataDisk().GetPlayers()) {
    TPlayerAPMStatus status = GetPlayerStatus(*player, kind);
    if (kind == TAimRecordKind::Current) {
      rebase(status.LastGameDay);
      rebase(status.RestrictionEnd);
    } else {
      status.LastGameDay = TPlayerAPMStatus::NoDay;
    }
    status.Kind = TAimRecordKind::Initial;
    target.SaveStatus(status);
  }
}

void TAPMManager::Save(platform::TSave& save) const {
  if (FModified) Load().Save(save);
}

std::vector<RInjury> GetInjuries(const TOrganization& organization) {
  const auto file = ReadInjuries(organization);
  std::vector<RInjury> injuries;
  for (std::size_t i = 0; i < file.GetRecordCount(); ++i) injuries.push_back(file.GetRecord(i));
  return injuries;
}

void AppendInjury(TOrganization& organization, const RInjury& injury) {
  auto file = ReadInjuries(organization);
  file.SetRecord(file.GetRecordCount(), injury);
  organization.MarkModified();
  organization.GetFiles().Write(InjuryFile, file.GetBytes());
}

}  // namespace storage
