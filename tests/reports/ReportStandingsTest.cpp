#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "reports/ReportStandings.h"
#include "storage/season/Schedule.h"
#include "tests/support/ReportText.h"
#include "tests/support/TestLeague.h"

namespace reports {
namespace {

using support::GetText;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::StartsWith;

// Teams 1 and 3 form a division, 2 and 4 the other. In a season of 8 days team 1 wins at home against team 2 each day.
class StandingsReport : public testing::Test {
protected:
  StandingsReport() {
    support::FillWithLeague(FDisk, 4, 1);
    storage::TSchedule& schedule = GetOrganization().GetSchedule();
    for (int day = 0; day < 8; ++day) {
      storage::TGame* game =
          schedule.AddScheduledGame(day, GetTeam(1).GetId(), storage::TGameKind::Day, GetTeam(2).GetId());
      storage::TGameHistory& history = game->EditGameHistory(1);
      history.SetState(storage::TGameStatus::Final);
      history.Result.emplace().Home.Runs = 3;
      history.Applied = true;
    }
    schedule.SetSeasonSettings({.StartDate = {.Day = 1, .Month = 4, .Year = 2001}, .WildCardTeams = true});
  }

  storage::TOrganization& GetOrganization() const { return *FDisk.GetOrganizations().front(); }
  storage::TTeam& GetTeam(int number) const {
    return *GetOrganization().GetTeams()[static_cast<std::size_t>(number - 1)];
  }

  support::TTestHome FHome;
  storage::TDataDisk FDisk{FHome.GetPath(), "Test"};
};

TEST_F(StandingsReport, ShowsMagicNumbersLateInTheSeason) {
  const struct {
    int Day;
    const char *Divisions, *WildCard;
  } cases[] = {
      {4, " |W|L|PCT|GB|STRK|", nullptr},
      {5, " |W|L|PCT|GB|STRK|", " |W|L|PCT|GB|"},
      {6, " |W|L|PCT|GB|Mg #|STRK|", " |W|L|PCT|GB|"},
      {7, " |W|L|PCT|GB|Mg #|STRK|", " |W|L|PCT|GB|Mg #|"},
      {8, " |W|L|PCT|GB|STRK|", " |W|L|PCT|GB|"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.Day);
    GetOrganization().GetSchedule().SetCurrentDay(c.Day);
    const auto report = GetText(TReportStandings(GetOrganization()));
    EXPECT_THAT(report, Contains(StartsWith(c.Divisions)));
    if (c.WildCard) {
      EXPECT_THAT(report, Contains(c.WildCard));
    } else {
      EXPECT_THAT(report, Not(Contains("Wild-Card Standings")));
    }
  }
}

TEST_F(StandingsReport, CountsRecordsUpToADay) {
  const TReportStandings report(*GetTeam(1).GetDivision(), 2);
  EXPECT_EQ(report.GetTitle(), "Test - Coast West - Standings on Apr. 3, 2001");
  EXPECT_THAT(GetText(report), ElementsAre(StartsWith(" |W|L|PCT|GB|STRK|Last 10|"), StartsWith("  West||"),
                                           StartsWith("    New Harbor Nine 1|3|0|1.000|-|W 3| 3- 0|"),
                                           StartsWith("    New Harbor Nine 3|0|0|")));
}

}  // namespace
}  // namespace reports
