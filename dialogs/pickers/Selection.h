#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "storage/files/Ids.h"

namespace statistics {
struct TStanding;
}  // namespace statistics

namespace storage {
class TDataDisk;
class TDataDiskCollection;
class TGenericProfile;
class TOrganization;
class TTeam;
struct TGameListCollection;
}  // namespace storage

namespace dialogs {

// What the user chose last. It is kept by names: disks may be read again, and are different objects then.
class TSelection {
public:
  storage::TDataDisk* GetDataDisk(const storage::TDataDiskCollection& disks) const;
  storage::TOrganization* GetOrganization(const storage::TDataDiskCollection& disks) const;
  void Set(const storage::TDataDisk* disk, const storage::TOrganization* organization);

  // As a section of the settings has it for the next start.
  void LoadDefaults(const storage::TGenericProfile& settings, std::string_view section,
                    const storage::TDataDiskCollection& disks);
  void SaveDefaults(storage::TGenericProfile& settings, std::string_view section,
                    const storage::TDataDiskCollection& disks) const;

private:
  std::string FCurrentDataDisk;
  storage::TOrganizationId FCurrentOrganization = storage::TOrganizationId::None;
};

// What the pickers show.
std::string GetDataDiskLine(const storage::TDataDisk& disk);
std::string FormatTeamCaption(std::string text, const storage::TOrganization& organization);

using TStandingTexts = std::array<std::string, 5>;  // name, won, lost, percentage, games behind
TStandingTexts GetStandingTexts(const statistics::TStanding& row);

// The games that the league program offers. Without the organization their teams are unknown.
std::vector<std::string> GetLeagueGameLines(const storage::TGameListCollection& games,
                                            const storage::TOrganization* organization);

// Why the statistics of a game between these teams can't be saved, each as a question whether to go on.
std::vector<std::string> GetTeamsWarnings(const storage::TTeam& visitors, const storage::TTeam& home);

}  // namespace dialogs
