#include "league/season/transfer/Replacement.h"

#include <algorithm>

#include "league/season/transfer/EntryNames.h"
#include "league/season/transfer/StaleBoxscores.h"
#include "league/season/transfer/TrialDisk.h"
#include "platform/Text.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"
#include "storage/teams/PlayerFiles.h"

namespace fs = std::filesystem;

namespace season {

namespace {

using storage::TOrganization;

std::string Quote(const std::string& name) {
  return '"' + platform::ToUtf8(name) + '"';
}

storage::RDate GetToday(const TOrganization& organization) {
  const storage::TSchedule& schedule = organization.GetSchedule();
  return schedule.GetDate(schedule.GetCurrentDay());
}

class TReplacement {
public:
  TReplacement(const RLeagueFile& file, const storage::TBaseballProfile& profile)
      : FFile(file), FPresent(profile.GetDataFolder(), file.Header.Disk), FTrial(file.Header.Disk) {
    FTrial.Try(file.Container, platform::FindInAnyCase(FPresent.GetFolder()), file.File);
  }

  std::string Describe() {
    const RLeagueFileHeader& header = FFile.Header;
    for (const storage::TOrganizationId id : {header.Organization, header.Farm}) {
      const TOrganization* present = FPresent.FindOrganization(id);
      const TOrganization* restored = FTrial.Get().FindOrganization(id);
      if (!present || !restored) continue;
      if (present->GetName() != restored->GetName()) {
        Add(Quote(restored->GetName()) + " replaces " + Quote(present->GetName()) +
            ", which has the same number here. " + Quote(present->GetName()) +
            " will be deleted, with its season, its rosters and its lineups.");
      } else if (id == header.Organization) {
        DescribeSeason(*present, *restored);
        DescribeOwnTeams(*present);
      }
    }
    if (header.HasPlayerFiles) DescribePlayers();
    return FText;
  }

private:
  void Add(const std::string& sentences) { FText += (FText.empty() ? "" : "\n\n") + sentences; }

  const RContainerEntry* Find(std::string_view name) const {
    return FFile.Container.Find(FFile.Header.Organization, TEntryType::OrganizationFile, name);
  }

  void DescribeSeason(const TOrganization& present, const TOrganization& restored) {
    if (!Find(ComponentsEntry)) return;  // the commissioner has left the season out
    const storage::RDate today = GetToday(present), then = GetToday(restored);
    const std::string league = Quote(present.GetName());
    if (present.Is(storage::TOrganizationFlag::HasStatistics) &&
        !AreOfSameSeason(present.GetSchedule(), restored.GetSchedule())) {
      Add(league + " gets the season in this file, which has reached " + MonthDayYearText(then, false) +
          ". The season that it has now, up to " + MonthDayYearText(today, false) +
          ", will be deleted with its results, statistics and boxscores.");
    } else if (FFile.Header.IsBackup || then < today) {
      const std::string here = then == today ? "" : " It is now at " + MonthDayYearText(today, false) + '.';
      Add(league + " goes back to " + MonthDayYearText(then, false) + ", the day of this file." + here +
          " Games played since then have to be played again. Rosters, lineups and drafts go back to what they were.");
    }
  }

  // Of an owner. He may have worked on them since he sent his last file.
  void DescribeOwnTeams(const TOrganization& present) {
    if (FFile.Header.IsBackup) return;
    std::string names;
    for (const storage::TComponentId id : ReadFranchiseTransferSettings(present).Teams) {
      const storage::TTeam* team = present.FindTeam(id);
      const auto differs = [&](const char* letters) {
        const fs::path file = team->GetFileName(letters);
        const RContainerEntry* entry = Find(file.filename().string());
        return entry && platform::ReadIfPresent(file) != entry->Content;
      };
      if (team && (differs("RS") || differs("LU"))) names += (names.empty() ? "" : ", ") + Quote(team->GetFullName());
    }
    if (!names.empty())
      Add("Your teams get the rosters and lineups in this file, which differ from their present ones: " + names + '.');
  }

  void DescribePlayers() {
    std::string others;
    for (const auto& organization : FPresent.GetOrganizations()) {
      const storage::TOrganizationId id = organization->GetOrganizationId();
      if (id == FFile.Header.Organization || id == FFile.Header.Farm) continue;
      others += (others.empty() ? ", including those in " : ", ") + Quote(organization->GetName());
    }
    if (FPresent.GetOrganizations().empty() || (!FFile.Header.IsBackup && (others.empty() || !HaveCardsChanged())))
      return;
    Add("All players on this data disk get the cards in this file" + others + '.');
  }

  bool HaveCardsChanged() {
    return std::ranges::any_of(FTrial.Get().GetPlayers(), [&](const auto& player) {
      const storage::TPlayer* same = FPresent.GetPlayerById(player->GetId());
      return same && !(same->GetRecord() == player->GetRecord());
    });
  }

  const RLeagueFile& FFile;
  storage::TDataDisk FPresent;
  TTrialDisk FTrial;
  std::string FText;
};

}  // namespace

std::string DescribeReplacement(const RLeagueFile& file, const storage::TBaseballProfile& profile) {
  return TReplacement(file, profile).Describe();
}

}  // namespace season
