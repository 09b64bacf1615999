#include <gtest/gtest.h>

#include "reports/statistics/entities/ReportEntityStandings.h"
#include "reports/statistics/entities/Standings.h"
#include "storage/season/Schedule.h"
#include "tests/support/TestLeague.h"

namespace statistics {

using enum TStatId;
using storage::TGameKind;
using storage::TGameStatus;
using storage::TTeam;

namespace {

class Standings : public testing::Test {
protected:
  Standings() : Disk(Home.GetPath(), "League"), Organization(Disk.CreateOrganization("North Coast League")) {}

  const TTeam& AddTeam(const storage::TDivision* division, int wins, int losses) {
    TTeam& team = Organization.AddTeam(division, "Nine " + std::to_string(Organization.GetTeams().size() + 1), "Town");
    team.SetWinsLosses(wins, losses);
    return team;
  }

  // A game that was played, with its statistics.
  void Play(int day, const TTeam& visitors, int visitorsRuns, const TTeam& home, int homeRuns, int innings = 9,
            TGameStatus state = TGameStatus::Final) {
    storage::TGame* game =
        Organization.GetSchedule().AddScheduledGame(day, home.GetId(), TGameKind::Day, visitors.GetId());
    storage::TGameHistory& history = game->EditGameHistory(1);
    history.SetState(state);
    history.Applied = true;
    history.Result.emplace();
    history.Result->Inning = static_cast<std::uint8_t>(innings);
    history.Result->Visitors.Runs = static_cast<std::int16_t>(visitorsRuns);
    history.Result->Home.Runs = static_cast<std::int16_t>(homeRuns);
  }

  support::TTestHome Home;
  storage::TDataDisk Disk;
  storage::TOrganization& Organization;
};

std::string Text(const TReportEntity& row, TStatId id, int param = 0) {
  const RDataValue value = row.GetValue({TStatSource::sdsNONE, id, param});
  if (!value.HasValue()) return "";
  return value.IsText() ? std::string(value.GetText()) : std::to_string(DataValueAsInteger(value));
}

}  // namespace

TEST_F(Standings, ShareAPlaceWithTheSameRecord) {
  const TTeam &third = AddTeam(nullptr, 9, 6), &first = AddTeam(nullptr, 10, 5), &alsoFirst = AddTeam(nullptr, 10, 5);
  const TOrganizationStandings standings(Organization);
  const auto& rows = standings.ByGamesBehind();
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0]->Team(), &first);
  EXPECT_EQ(rows[1]->Team(), &alsoFirst);
  EXPECT_EQ(rows[2]->Team(), &third);

  const struct {
    int Place;
    bool IsTied;
    int HalfGamesBehind;
    const char* GamesBehind;
  } expected[] = {{1, true, 0, "-"}, {1, true, 0, "-"}, {3, false, 2, "1"}};
  for (std::size_t i = 0; i < 3; ++i) {
    EXPECT_EQ(rows[i]->Division.Place, expected[i].Place);
    EXPECT_EQ(rows[i]->Division.IsTied, expected[i].IsTied);
    EXPECT_EQ(rows[i]->Division.HalfGamesBehind, expected[i].HalfGamesBehind);
    EXPECT_EQ(Text(TReportEntityStandings(*rows[i]), aidstnGamesBehindText), expected[i].GamesBehind);
  }
}

TEST_F(Standings, CountTheMagicNumberAgainstTheNextTeam) {
  const TTeam& leader = AddTeam(nullptr, 90, 50);
  const TTeam& next = AddTeam(nullptr, 85, 55);
  const TOrganizationStandings standings(Organization);
  EXPECT_EQ(standings.Find(leader)->Division.MagicNumber, 18);
  EXPECT_EQ(standings.Find(next)->Division.MagicNumber, -1);
  EXPECT_EQ(Text(TReportEntityStandings(*standings.Find(next)), aidstnMagicNumberText), "-");
}

TEST_F(Standings, PartTeamsByConferenceAndDivision) {
  const storage::TConference& league = Organization.AddConference("Coast");
  const storage::TDivision *east = &Organization.AddDivision(&league, "East"),
                           *west = &Organization.AddDivision(&league, "West");
  AddTeam(west, 5, 10);
  AddTeam(east, 3, 12);
  AddTeam(west, 10, 5);

  const TOrganizationStandings standings(Organization);
  std::vector<std::string> names;
  for (const TStanding* row : standings.ByWinLossPercent()) {
    names.push_back(Text(TReportEntityStandings(*row), aidIdentity));
  }
  EXPECT_EQ(names, (std::vector<std::string>{"Coast", "  East", "    Town Nine 2", "  West", "    Town Nine 3",
                                             "    Town Nine 1"}));
}

TEST_F(Standings, KeepDivisionsWithTheSameDisplayNumber) {
  for (const char* name : {"East", "West"}) {
    storage::TDivision& division = Organization.AddDivision(nullptr, name);
    storage::RComponentRecord record = division.GetRecord();
    record.Sequence = 1;
    division.SetRecord(record);
    AddTeam(&division, 5, 5);
  }
  const TOrganizationStandings standings(Organization);
  EXPECT_EQ(standings.ByGamesBehind().size(), 4u);
  for (const TStanding* row : standings.ByGamesBehind()) EXPECT_FALSE(row->Division.IsTied);
}

// The first four of each conference stay in the race, and every other team at most two games behind.
TEST_F(Standings, KeepTheRaceForTheWildCard) {
  const storage::TConference& league = Organization.AddConference("Coast");
  const storage::TDivision* division = &Organization.AddDivision(&league, "East");
  const TTeam& leader = AddTeam(division, 20, 5);
  for (const int wins : {15, 15, 14, 14, 13, 12}) AddTeam(division, wins, 25 - wins);

  const TOrganizationStandings standings(Organization);
  EXPECT_EQ(standings.ByWildcard().size(), 1u + 5u);
  EXPECT_EQ(standings.Find(leader)->WildCard.Place, 0);
  EXPECT_EQ(standings.ByWildcard()[1]->WildCard.Place, 1);
  EXPECT_EQ(standings.ByWildcard()[5]->WildCard.HalfGamesBehind, 4);
  EXPECT_EQ(standings.ByGamesBehind().back()->WildCard.HalfGamesBehind, 6);
}

TEST_F(Standings, KnowWhatATeamsGamesTell) {
  const TTeam &team = AddTeam(nullptr, 0, 0), &other = AddTeam(nullptr, 0, 0), &third = AddTeam(nullptr, 0, 0);
  Play(0, team, 1, other, 0);
  Play(1, team, 2, other, 5);
  Play(2, other, 2, team, 3, 11);
  Play(4, team, 9, third, 1);
  Play(5, team, 4, third, 4, 5, TGameStatus::Tie);
  Play(6, team, 0, third, 1);
  storage::TSchedule& schedule = Organization.GetSchedule();
  schedule.AddScheduledGame(7, third.GetId(), TGameKind::DoubleHeader, team.GetId());
  schedule.SetCurrentDay(7);

  const TOrganizationStandings standings(Organization);
  const auto row = [&](int lastDay) {
    return TReportEntityStandings(*standings.Find(team), {{schedule, lastDay, &third}});
  };
  const int otherId = ToInt(other.GetId()), thirdId = ToInt(third.GetId()), ownId = ToInt(team.GetId());
  const struct {
    TStatId Id;
    int Param;
    const char* Text;
  } cases[] = {
      {aidstnCurrentSteak, 0, "L 1"},
      {aidstnLongWin, 0, "2"},
      {aidstnTeamShutouts, 0, "1"},
      {aidstnHomeWL, 0, " 1- 0"},
      {aidstnAwayWL, 0, " 2- 2"},
      {aidstnOneRunWL, 0, " 2- 1"},
      {aidstnExtraInnWL, 0, " 1- 0"},
      {aidstnVsTeamNumberWL, otherId, " 2- 1"},
      {aidstnVsTeamNumberWL, ownId, ""},
      {aidstnVsTeamNumberHA, thirdId, " 0- 5"},
      {aidstnTotalHATotal, 0, "8"},
      // The series against the third team: a win, a tie, a loss and the doubleheader to come.
      {aidstnCurSeriesWL, 0, " 1- 1"},
      {aidstnCurSeriesTotal, 0, "5"},
      {aidstnCurSeriesGameNum, 0, "3"},
  };
  for (const auto& c : cases) EXPECT_EQ(Text(row(7), c.Id, c.Param), c.Text) << ToInt(c.Id);
  EXPECT_EQ(Text(row(4), aidstnCurrentSteak), "W 2");

  const TOrganizationStandings asOfDay1(Organization, 1);
  EXPECT_EQ(asOfDay1.Find(team)->Wins, 1);
  EXPECT_EQ(asOfDay1.Find(team)->Losses, 1);
}

TEST_F(Standings, RefuseWhatTheyCantKnow) {
  const TTeam& team = AddTeam(nullptr, 1, 0);
  const TOrganizationStandings standings(Organization);
  const TReportEntityStandings row(*standings.Find(team));
  EXPECT_THROW(row.GetValue({TStatSource::sdsNONE, aidstnHomeWL}), std::logic_error);
  EXPECT_THROW(row.GetValue({TStatSource::sdsNONE, aidbHR}), std::logic_error);
}

}  // namespace statistics
