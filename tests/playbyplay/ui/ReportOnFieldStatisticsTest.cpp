#include <gtest/gtest.h>

#include "playbyplay/ui/ReportOnFieldStatistics.h"
#include "storage/season/Statistics.h"
#include "tests/engine/TestGame.h"
#include "tests/support/TestLeague.h"

namespace playbyplay {
namespace {

using storage::TBattingCount;
using storage::TSide;

TEST(ReportOnFieldStatistics, CountsTheLeaguesSeasonWithThisGameInIt) {
  const support::TTestHome home;
  storage::TDataDisk disk(home.GetPath(), "League");
  support::FillWithLeague(disk, 2, 10);
  storage::TOrganization& league = *disk.GetOrganizations().front();
  const storage::TTeam& team = *league.GetTeams().front();
  constexpr storage::TRosterIndex batter{3};
  league.GetStatistics().Change(storage::RPlayerBatting{.Player = team.GetRoster().at(3), .Team = team.GetId()},
                                [](storage::RPlayerBatting& season) {
                                  season.Counts[TBattingCount::AtBats] = 7;
                                  season.Counts[TBattingCount::HomeRuns] = 3;
                                });

  engine::TTestEngine game(1, false);
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    game.SetTeam(side, &team, nullptr, false);
    game.EditLineupCard(side).LoadLineup(team.FindLineup("Usual"));
  }
  game.ExecuteCommand(engine::TCommand::PlayGame);
  storage::RPlayerGameRecord& today = game.EditLineupCard(TSide::Visitors).EditRecord(batter);
  today.AtBats = 1;
  today.Hits[3] = 1;

  const TReportOnFieldStatistics report(game, TSide::Visitors, batter, reports::Paper);
  const auto& table = std::get<reports::TTableLine>(report.GetLines().front());
  EXPECT_EQ(table.GetRows()[1].Cells[0]->Text, " .500");
  EXPECT_EQ(table.GetRows()[1].Cells[3]->Text, "4");

  // Today's figures don't pass for those of a season that can't be read.
  home.Put("League.WDD/ORG00001/PlyrOff.DAT", "no");
  league.GetStatistics().Close();
  const TReportOnFieldStatistics unknown(game, TSide::Visitors, batter, reports::Paper);
  for (const auto& cell : std::get<reports::TTableLine>(unknown.GetLines().front()).GetRows()[1].Cells) {
    EXPECT_TRUE(!cell || cell->Text.find_first_of("0123456789") == std::string::npos) << cell->Text;
  }
}

}  // namespace
}  // namespace playbyplay
