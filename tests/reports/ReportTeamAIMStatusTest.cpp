#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "reports/ReportTeamAIMStatus.h"
#include "storage/season/Schedule.h"
#include "tests/support/ReportText.h"
#include "tests/support/TestLeague.h"

namespace reports {
namespace {

using support::GetText;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

class TeamStatus : public testing::Test {
protected:
  // Two organizations with a team of nine each. Only player 1 pitches.
  TeamStatus() {
    support::FillWithLeague(FDisk, 1, 9);
    support::FillWithLeague(FDisk, 1, 9);
  }

  storage::TOrganization& GetOrganization(std::size_t index) const { return *FDisk.GetOrganizations()[index]; }
  storage::TTeam& GetTeam(std::size_t organization) const { return *GetOrganization(organization).GetTeams().front(); }

  support::TTestHome FHome;
  storage::TDataDisk FDisk{FHome.GetPath(), "Test"};
};

TEST_F(TeamStatus, ListsPlayersPitchersAndTheFarmTeam) {
  GetOrganization(0).GetSchedule().SetSeasonSettings(
      {.GamesPerTeam = 40, .InjuryRules = storage::TInjuryRules::AllInjuries, .EnforceBattersFaced = true});
  GetTeam(0).SetWinsLosses(10, 5);
  const auto report = GetText(TReportTeamAIMStatus(GetTeam(0)));
  EXPECT_THAT(report, Contains("Games Played: 15 of 40 - 62% remaining"));
  EXPECT_THAT(report, Contains(StartsWith("8 Players|Pos|Role|")));
  EXPECT_THAT(report, Contains(AllOf(StartsWith("1 Pitcher|Grade|"), HasSubstr("|MRR|RF|RUse|S WB|"))));
  EXPECT_THAT(report, Not(Contains(StartsWith("FARM TEAM"))));

  const auto join = [](auto& first, auto& second, int firstNumber, int secondNumber) {
    first.SetAffiliation(storage::TAffiliation::HasFarm, static_cast<std::uint16_t>(secondNumber));
    second.SetAffiliation(storage::TAffiliation::IsFarm, static_cast<std::uint16_t>(firstNumber));
  };
  join(GetOrganization(0), GetOrganization(1), ToInt(GetOrganization(0).GetOrganizationId()),
       ToInt(GetOrganization(1).GetOrganizationId()));
  join(GetTeam(0), GetTeam(1), ToInt(GetTeam(0).GetId()), ToInt(GetTeam(1).GetId()));
  EXPECT_THAT(GetText(TReportTeamAIMStatus(GetTeam(0))), Contains("FARM TEAM - New Harbor Nine 1"));
}

TEST_F(TeamStatus, SaysWhyItIsEmpty) {
  EXPECT_THAT(GetText(TReportTeamAIMStatus(GetTeam(0))),
              ElementsAre("This season is played without injury management."));
}

}  // namespace
}  // namespace reports
