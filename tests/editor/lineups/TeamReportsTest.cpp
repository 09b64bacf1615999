#include <gmock/gmock.h>

#include "editor/lineups/LineupRatings.h"
#include "editor/lineups/TeamReports.h"
#include "tests/midseason/Season.h"
#include "tests/support/ReportText.h"

namespace lineups {
namespace {

using storage::TComponentKind;
using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

std::vector<std::string> FindCells(const reports::TReportShell& report, const std::string& name, int skipped = 0) {
  std::vector<std::string> cells;
  for (const std::string& line : support::GetText(report)) {
    if (!line.starts_with(name + '|') || skipped-- != 0) continue;
    for (std::size_t at = 0; at < line.size(); at = line.find('|', at) + 1) {
      cells.push_back(line.substr(at, line.find('|', at) - at));
    }
  }
  return cells;
}

storage::TTeam& GetFirstTeam(const storage::TOrganization& organization) {
  return static_cast<storage::TTeam&>(*organization.CreateComponentList(TComponentKind::Team).front());
}

TEST(TeamLineupReport, UsesTheWordsOfTheLineupWindow) {
  const midseason::TSeason season(0);
  for (const storage::TBBComponent* component : season.GetOrganization().CreateComponentList(TComponentKind::Team)) {
    const auto& team = static_cast<const storage::TTeam&>(*component);
    const TTeamLineupReport report(team);
    for (const storage::TLineup& lineup : team.GetLineups()) {
      const std::vector<tRating> ratings = RateLineup(TLineupSpots(lineup, team, lineup.GetInfo().UsesDH));
      const std::vector<std::string> row = FindCells(report, lineup.GetName());
      for (const auto& [column, rating] :
           {std::pair(1, 9), {2, 8}, {3, 3}, {7, 6}, {8, 10}, {11, 13}, {12, 0}, {13, 1}, {14, 2}}) {
        EXPECT_EQ(row.at(column), ratings[rating].Value)
            << team.GetName() << ' ' << lineup.GetName() << ' ' << ratings[rating].Name;
      }
    }
  }
}

TEST(TeamRosterReport, TellsOfAPitchersArmUnderInjuryManagement) {
  const midseason::TSeason plain(0);
  EXPECT_EQ(FindCells(TTeamRosterReport(GetFirstTeam(plain.GetOrganization())), "Yolt Pitching").size(), 12);
  const midseason::TSeason managed(2, storage::TInjuryRules::AllInjuries);
  const TTeamRosterReport report(GetFirstTeam(managed.GetOrganization()));
  EXPECT_THAT(support::GetText(report).at(1), testing::ContainsRegex("(\\|[0-9]+){4}\\|$"));
}

TEST(LeagueRosterReport, FollowsTheStandings) {
  const midseason::TSeason season(0);
  const storage::TBBComponent& division = *GetFirstTeam(season.GetOrganization()).GetParent();
  storage::TTeam* last = nullptr;
  for (const auto& team : season.GetOrganization().GetTeams()) {
    if (team->GetParent() == &division) last = team.get();
  }
  for (storage::TTeam* leader : {last, &GetFirstTeam(season.GetOrganization())}) {
    leader->SetWinsLosses(1, 0);
    EXPECT_THAT(support::GetText(TLeagueRosterReport(division)).at(1), StartsWith(leader->GetRecord().SecondName));
    leader->SetWinsLosses(0, 0);
  }
}

TEST(TeamReports, DoWithoutWhatIsMissing) {
  const support::TTestHome home;
  storage::TDataDisk disk(platform::GetDataFolder(), "TEST");
  support::FillWithLeague(disk, 2, 9);
  storage::TOrganization& organization = *disk.GetOrganizations()[0];
  storage::TTeam& team = GetFirstTeam(organization);
  disk.EditPlayer(team.GetRoster()[3])->SetSeasonStats(nullptr);
  team.EditLineups().FindSymbol("Usual")->SetProtected(true);
  team.RemovePlayer(team.GetRoster()[8]);

  // Of the hits 101 to 109 those of the fourth and the ninth are missing.
  EXPECT_EQ(FindCells(TTeamLineupReport(team), "Usual").at(3), " .209");
  EXPECT_THAT(support::GetText(TTeamLineupReport(team)), Contains(StartsWith("BullPen|0|0|")));
  EXPECT_THAT(support::GetText(TTeamRosterReport(team)), Contains(StartsWith("Player 1")));
  EXPECT_THAT(support::GetText(TLeagueRosterReport(*team.GetParent())), Contains(HasSubstr("roster size")).Times(1));

  team.SetRoster({});
  EXPECT_EQ(TTeamRosterReport(team).GetLines().size(), 1);
  EXPECT_THAT(support::GetText(TLeagueRosterReport(organization)), Contains(HasSubstr("roster size")).Times(2));
}

}  // namespace
}  // namespace lineups
