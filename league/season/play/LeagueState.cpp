#include "league/season/play/LeagueState.h"

#include <utility>

#include "storage/disks/SaveDataDisk.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/teams/Organization.h"

namespace season {

namespace {

// A line that says so when the file that failed was a boxscore.
std::string NameBoxscore(const std::exception& error) {
  const auto* fileError = dynamic_cast<const platform::EFileError*>(&error);
  const std::string name = fileError ? fileError->GetFile().filename().string() : "";
  if (platform::MatchesPattern(name, storage::StandardBoxscores)) return "Error saving *Standard* Boxscore: \n";
  return platform::MatchesPattern(name, storage::LeagueBoxscores) ? "Error saving League Boxscore: \n" : "";
}

}  // namespace

storage::TSchedule* TLeagueState::GetSchedule() const {
  return FCurrentOrganization ? &FCurrentOrganization->GetSchedule() : nullptr;
}

bool TLeagueState::IsReady() const {
  return FCurrentOrganization && FCurrentOrganization->GetTeams().size() > 1;
}

bool TLeagueState::IsLocked() const {
  return FCurrentOrganization && FCurrentOrganization->Is(storage::TOrganizationFlag::StatisticsLocked);
}

void TLeagueState::SetCurrentOrganization(storage::TOrganization& organization) {
  if (&organization == FCurrentOrganization) return;
  organization.GetSchedule();
  Tell(&TLeagueObserver::OrganizationChanging);
  const storage::TOrganization* former = std::exchange(FCurrentOrganization, &organization);
  if (former && &former->GetDataDisk() != &organization.GetDataDisk()) former->GetDataDisk().Close();
  Tell(&TLeagueObserver::OrganizationChanged);
}

void TLeagueState::ResetCurrentOrganization() {
  if (!FCurrentOrganization) return;
  Tell(&TLeagueObserver::OrganizationChanging);
  FCurrentOrganization = nullptr;
  Tell(&TLeagueObserver::OrganizationChanged);
}

bool TLeagueState::IsModified() const {
  return FCurrentOrganization && FCurrentOrganization->GetDataDisk().IsModified();
}

bool TLeagueState::HasChanges() const {
  return FCurrentOrganization && storage::HasChanges(FCurrentOrganization->GetDataDisk());
}

bool TLeagueState::HasUnsavedLosses() const {
  return FCurrentOrganization && !FCurrentOrganization->GetDataDisk().GetUnsavedLosses().empty();
}

bool TLeagueState::Save() {
  return !FCurrentOrganization || SaveChanges(FCurrentOrganization->GetDataDisk(), FNotices);
}

void TLeagueState::DiscardChanges() {
  if (!FCurrentOrganization) return;
  storage::TDataDisk& disk = FCurrentOrganization->GetDataDisk();
  const storage::TOrganizationId id = FCurrentOrganization->GetOrganizationId();
  ResetCurrentOrganization();
  disk.Close();
  if (storage::TOrganization* organization = disk.FindOrganization(id)) SetCurrentOrganization(*organization);
}

TGameResults TLeagueState::GetResults() {
  return {*GetSchedule(), Cutoffs, FRandom, FNotices};
}

bool SaveChanges(storage::TDataDisk& disk, platform::TNotices& notices) try {
  storage::SaveDataDisk(disk);
  return true;
} catch (const std::exception& error) {
  notices.Notify(platform::TNoticeKind::Error, "Error",
                 "Unknown error saving " + disk.GetNameOrNone() + "\n" + NameBoxscore(error) + error.what());
  return false;
}

}  // namespace season
