#include "dialogs/pickers/Selection.h"

#include <algorithm>

#include "platform/NumberText.h"
#include "platform/Programs.h"
#include "reports/statistics/entities/Standings.h"
#include "storage/disks/DataDisks.h"
#include "storage/files/Texts.h"
#include "storage/season/Schedule.h"
#include "storage/settings/Profile.h"
#include "storage/teams/Organization.h"

namespace dialogs {

using storage::TDataDisk;
using storage::TDataDiskCollection;
using storage::TOrganization;

namespace {

constexpr char DefaultDataDisk[] = "DefaultDataDisk", DefaultOrganization[] = "DefaultOrganization";

std::string GetTeamName(const TOrganization* organization, storage::TComponentId id) {
  const storage::TTeam* team = organization ? organization->FindTeam(id) : nullptr;
  return team ? team->GetFullName() : "(Unknown)";
}

}  // namespace

TDataDisk* TSelection::GetDataDisk(const TDataDiskCollection& disks) const {
  return disks.FindDataDisk(FCurrentDataDisk);
}

TOrganization* TSelection::GetOrganization(const TDataDiskCollection& disks) const {
  const TDataDisk* disk = GetDataDisk(disks);
  return disk ? disk->FindOrganization(FCurrentOrganization) : nullptr;
}

void TSelection::Set(const TDataDisk* disk, const TOrganization* organization) {
  FCurrentDataDisk = disk ? disk->GetName() : "";
  FCurrentOrganization = organization ? organization->GetOrganizationId() : storage::TOrganizationId::None;
}

// Both are a number and a name. The disk is known by its name, the organization by its number.
void TSelection::LoadDefaults(const storage::TGenericProfile& settings, std::string_view section,
                              const TDataDiskCollection& disks) {
  const std::string diskText = settings.ReadString(section, DefaultDataDisk);
  const std::string organizationText = settings.ReadString(section, DefaultOrganization, "1");
  std::string_view diskRest = diskText, organizationRest = organizationText;
  storage::ParseIntField(diskRest);
  const TDataDisk* disk = disks.FindDataDisk(storage::ParseStrField(diskRest));
  const auto organization = static_cast<storage::TOrganizationId>(storage::ParseIntField(organizationRest));
  Set(disk, disk ? disk->FindOrganization(organization) : nullptr);
}

void TSelection::SaveDefaults(storage::TGenericProfile& settings, std::string_view section,
                              const TDataDiskCollection& disks) const {
  const TDataDisk* disk = GetDataDisk(disks);
  const TOrganization* organization = GetOrganization(disks);
  settings.Change([&] {
    settings.WriteString(section, DefaultDataDisk,
                         disk ? std::to_string(disk->GetNumber()) + ',' + disk->GetNameOrNone() : "");
    settings.WriteString(
        section, DefaultOrganization,
        organization ? std::to_string(ToInt(organization->GetOrganizationId())) + ',' + organization->GetName() : "");
  });
}

std::string GetDataDiskLine(const TDataDisk& disk) {
  return disk.GetNameOrNone() + "   " + disk.GetDescription();
}

std::string FormatTeamCaption(std::string text, const TOrganization& organization) {
  constexpr int AllTimeTeams = 1900;  // their names tell the season after an apostrophe
  const TDataDisk& disk = organization.GetDataDisk();
  if (disk.GetNumber() == AllTimeTeams) text.resize(std::min(text.find('\''), text.size()));
  return text + " (" + disk.GetNameOrNone() + ")";
}

TStandingTexts GetStandingTexts(const statistics::TStanding& row) {
  TStandingTexts texts{row.GetName()};
  if (!row.Team()) return texts;
  const int behind = row.Division.HalfGamesBehind;
  texts[1] = std::to_string(row.Wins);
  texts[2] = std::to_string(row.Losses);
  texts[3] = platform::FloatToStrWidth(row.WinPercentage, 5, 3);
  texts[4] = behind > 0 ? platform::FloatToStrWidth(behind / 2.0, 5, 1) : "--";
  return texts;
}

std::vector<std::string> GetLeagueGameLines(const storage::TGameListCollection& games,
                                            const TOrganization* organization) {
  std::vector<std::string> lines;
  for (const storage::TGameListElement& game : games.Games) {
    lines.push_back(GetTeamName(organization, game.VisitingTeam) + " at " + GetTeamName(organization, game.HomeTeam));
    if (game.Kind == storage::TGameKind::DoubleHeader) lines.back() += " Game " + std::to_string(game.GameOfDay);
  }
  return lines;
}

std::vector<std::string> GetTeamsWarnings(const storage::TTeam& visitors, const storage::TTeam& home) {
  const std::string question = "\r\rDo you wish to continue?";
  const TOrganization& organization = home.GetOrganization();
  if (&visitors == &home) {
    return {"The visiting and home teams are the same.  \rStatistics for this game cannot be saved." + question};
  }
  if (&visitors.GetOrganization() != &organization) {
    return {"The visiting and home teams are from different organizations.\rStatistics for this game cannot be saved." +
            question};
  }
  std::vector<std::string> warnings;
  if (organization.Is(storage::TOrganizationFlag::AIMActive)) {
    warnings.push_back(
        "Athlete Injury Management (AIM) is active for these teams.\rStatistics for this game cannot be saved.\r"
        "To save statistics,\r    you MUST schedule the games in " +
        std::string(platform::GetProgram(platform::TProgram::League).Caption) + "." + question);
  }
  if (organization.Is(storage::TOrganizationFlag::StatisticsLocked)) {
    warnings.push_back("Statistics from games in \r" + organization.GetName() + " cannot be saved." + question);
  }
  return warnings;
}

}  // namespace dialogs
