#include <gmock/gmock.h>

#include "storage/disks/SaveDataDisk.h"
#include "storage/season/OrgStats.h"
#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace storage {

using support::EditLine;
using testing::ElementsAre;

constexpr RStatsRequest Everything{.Batting = true,
                                   .Positions = RStatsRequest::AllPositions,
                                   .Pitching = TPitchingRole::All,
                                   .SeparateRelief = true,
                                   .Streaks = true,
                                   .Team = true};

class Statistics : public testing::Test {
protected:
  Statistics() : FDisk(platform::GetDataFolder(), "Test") { support::FillWithLeague(FDisk, 3, 10); }

  TOrganization& GetLeague() { return *FDisk.GetOrganizations().front(); }
  TTeam& GetTeam(int number) { return *GetLeague().GetTeams()[static_cast<std::size_t>(number - 1)]; }
  TBoxscore MakeBoxscore(int visitors, int home) { return support::MakeBoxscore(GetTeam(visitors), GetTeam(home)); }

  support::TTestHome FHome;
  TDataDisk FDisk;
};

TEST_F(Statistics, SumATradedPlayersGamesForEachTeamAndForTheLeague) {
  const TPlayerId player = GetTeam(1).GetRoster().at(2);
  TBoxscore before = MakeBoxscore(1, 2);
  RPlayerGameRecord& first = EditLine(before.Visitors, 3);
  first.AtBats = 4;
  first.Hits = {1, 0, 0, 1};
  first.Errors = 1;
  AddGame(GetLeague(), before);

  GetTeam(1).SetRoster({});
  GetTeam(3).SetRoster({player});  // alone: he pitches
  TBoxscore after = MakeBoxscore(3, 2);
  EditLine(after.Visitors, 1).AtBats = 3;
  EditLine(after.Visitors, 1).Hits = {1, 0, 0, 0};
  AddGame(GetLeague(), after);
  SaveDataDisk(FDisk);

  TDataDisk disk(platform::GetDataFolder(), "Test");
  const TOrganization& league = *disk.GetOrganizations().front();
  const TOrgPlayerStats all(player, league, Everything);
  EXPECT_EQ((*all.Batting)[TBattingCount::Games], 2);
  EXPECT_EQ((*all.Batting)[TBattingCount::AtBats], 7);
  EXPECT_EQ((*all.Batting)[TBattingCount::Singles], 2);
  EXPECT_EQ((*all.Batting)[TBattingCount::MultiHitGames], 1);
  EXPECT_EQ(all.BattingStreaks->Hit.Longest, 2);
  EXPECT_EQ(all.BattingStreaks->HomeRun.Current, 0);
  EXPECT_EQ(all.BattingStreaks->HomeRun.Longest, 1);
  EXPECT_EQ(all.FieldingStreaks->NoError.Current, 1);

  const TOrgPlayerStats now(player, *league.FindTeam(TComponentId{3}), Everything);
  EXPECT_EQ((*now.Batting)[TBattingCount::AtBats], 3);
  EXPECT_EQ((*now.Pitching)[TPitchingCount::GamesStarted], 1);
  const TOrgPlayerStats then(player, *league.FindTeam(TComponentId{1}), Everything);
  EXPECT_EQ((*then.Fielding)[TFieldingCount::Errors], 1);
  EXPECT_FALSE(then.Pitching);

  const TOrgComponentStats home(*league.FindTeam(TComponentId{2}), Everything);
  EXPECT_EQ((*home.Team)[InInning(TTeamCount::Runs, 3)], 2);
  EXPECT_EQ((*home.Team)[TTeamCount::Games], 2);
  EXPECT_EQ((*home.Batting)[TBattingCount::Games], 18);
  EXPECT_EQ(home.Streaks->ScorelessInField.Current, 18);
}

// He starts, goes to right field and comes back: the record before each move is one of three.
TEST_F(Statistics, CountAPitchersGameOnceInTheRoleHeEndedWith) {
  TBoxscore boxscore = MakeBoxscore(1, 2);
  TPlayerStats& pitcher = *boxscore.Home.Stats.Players[0];
  pitcher.Now.Record.OutsPitched = 18;
  pitcher.Now.Record.BattersFaced = 25;
  pitcher.PushStint();
  pitcher.Now.Record.Position = TPosition::RightField;
  pitcher.Now.Record.Putouts = 2;
  pitcher.PushStint();
  pitcher.Now.Record.Position = TPosition::Pitcher;
  pitcher.Now.Record.Set(TGameFlag::Relieved);
  pitcher.Now.Record.Set(TGameFlag::Win);
  pitcher.Now.Record.OutsPitched = 21;
  AddGame(GetLeague(), boxscore);

  const TPlayerId player = GetTeam(2).GetRoster().front();
  const TOrgPlayerStats season(player, GetLeague(), Everything);
  EXPECT_EQ((*season.Pitching)[TPitchingCount::Games], 1);
  EXPECT_EQ((*season.Pitching)[TPitchingCount::GamesStarted], 1);
  EXPECT_EQ((*season.Pitching)[TPitchingCount::OutsPitched], 21);
  EXPECT_EQ((*season.Relief)[TPitchingCount::OutsPitched], 3);
  EXPECT_EQ((*season.Relief)[TPitchingCount::Wins], 1);
  EXPECT_EQ(season.PitchingStreaks->ScorelessOuts.Current, 18);

  const auto getGames = [&](TPosition position) {
    std::bitset<16> positions;
    positions[static_cast<std::size_t>(ToInt(position))] = true;
    return (*TOrgPlayerStats(player, GetLeague(), {.Positions = positions}).Fielding)[TFieldingCount::Games];
  };
  EXPECT_EQ(getGames(TPosition::Pitcher), 1);
  EXPECT_EQ(getGames(TPosition::RightField), 1);
}

TEST_F(Statistics, CarryAStartersScorelessOutsOverTheInningsAfterHisRuns) {
  const struct {
    const char* Case;
    int Outs, Runs;
    std::vector<int> RunsByInning;
    int Expected;
  } cases[] = {
      {"no runs", 20, 0, {0, 0, 0, 0, 0, 0, 0, 0, 0}, 20},
      {"two in the third", 18, 2, {0, 0, 2, 0, 0, 0, 0, 0, 0}, 9},
      {"later ones aren't his", 14, 1, {1, 0, 0, 0, 3, 0, 0, 0, 0}, 11},
  };
  for (const auto& c : cases) {
    GetLeague().GetStatistics().DeleteFiles();
    TBoxscore boxscore = MakeBoxscore(1, 2);
    for (std::size_t i = 0; i < c.RunsByInning.size(); ++i) {
      boxscore.Innings[i].Visitors.Runs = static_cast<std::uint8_t>(c.RunsByInning[i]);
    }
    EditLine(boxscore.Home, 1).OutsPitched = static_cast<std::uint8_t>(c.Outs);
    EditLine(boxscore.Home, 1).RunsAllowed = static_cast<std::uint8_t>(c.Runs);
    AddGame(GetLeague(), boxscore);
    const TOrgPlayerStats season(GetTeam(2).GetRoster().front(), GetLeague(), Everything);
    EXPECT_EQ(season.PitchingStreaks->ScorelessOuts.Current, c.Expected) << c.Case;
  }
}

TEST_F(Statistics, AddAGameWholeOrNotAtAll) {
  TBoxscore boxscore = MakeBoxscore(1, 2);
  boxscore.Home.Players[4].reset();
  EXPECT_THROW(AddGame(GetLeague(), boxscore), std::runtime_error);
  EXPECT_FALSE(TOrgComponentStats(GetLeague(), Everything).Team);

  // The home team's own line comes last.
  boxscore = MakeBoxscore(1, 2);
  GetLeague().GetStatistics().Change(RTeamBatting{.Team = GetTeam(2).GetId()}, [](RTeamBatting& season) {
    season.Counts[TTeamCount::Games] = std::numeric_limits<std::int32_t>::max();
  });
  EXPECT_THROW(AddGame(GetLeague(), boxscore), std::overflow_error);
  EXPECT_FALSE(TOrgComponentStats(GetTeam(1), Everything).Team);
  EXPECT_TRUE(GetLeague().GetStatistics().Get<RPlayerBatting>().GetOrder().empty());
}

TEST_F(Statistics, MakeNoFileWhenTheyAreRead) {
  SaveDataDisk(FDisk);
  const auto before = FHome.GetContent();
  TDataDisk disk(platform::GetDataFolder(), "Test");
  const TOrganization& league = *disk.GetOrganizations().front();
  EXPECT_FALSE(TOrgPlayerStats(TPlayerId{1}, league, Everything).Batting);
  EXPECT_FALSE(TOrgComponentStats(league, Everything).Team);
  EXPECT_EQ(league.GetSchedule().GetSeasonLength(), 0);
  EXPECT_EQ(FHome.GetContent(), before);
}

TEST_F(Statistics, OfANewSeasonDontBeginWithTheOldOnes) {
  const auto countGames = [](const TOrganization& league) {
    const TOrgComponentStats stats(league, Everything);
    return stats.Team ? (*stats.Team)[TTeamCount::Games] : 0;
  };
  AddGame(GetLeague(), MakeBoxscore(1, 2));
  SaveDataDisk(FDisk);
  EXPECT_EQ(countGames(GetLeague()), 2);

  GetLeague().GetStatistics().DeleteFiles();
  EXPECT_EQ(countGames(GetLeague()), 0);
  AddGame(GetLeague(), MakeBoxscore(1, 3));
  SaveDataDisk(FDisk);
  TDataDisk disk(platform::GetDataFolder(), "Test");
  EXPECT_EQ(countGames(*disk.GetOrganizations().front()), 2);
}

// A program that can't read the season must not write a new one over it.
TEST_F(Statistics, RefuseADamagedFileAndLeaveIt) {
  AddGame(GetLeague(), MakeBoxscore(1, 2));
  SaveDataDisk(FDisk);
  const auto file = GetLeague().GetFolder() / "PlyrOff.DAT";
  platform::GetDisk().Write(file, platform::ToBytes("damaged"));

  TDataDisk disk(platform::GetDataFolder(), "Test");
  TOrganization& league = *disk.GetOrganizations().front();
  EXPECT_THROW(TOrgPlayerStats(TPlayerId{1}, league, Everything), platform::EFileError);
  EXPECT_THROW(AddGame(league, MakeBoxscore(1, 2)), platform::EFileError);
  SaveDataDisk(disk);
  EXPECT_EQ(platform::GetDisk().Read(file), platform::ToBytes("damaged"));
}

TEST_F(Statistics, DontBeginAnewInASeasonUnlessTheyAreOnlyStreaks) {
  AddGame(GetLeague(), MakeBoxscore(1, 2));
  SaveDataDisk(FDisk);
  const auto addGameWithout = [&](const char* file) {
    std::filesystem::remove(GetLeague().GetFolder() / file);
    FDisk.Close();
    AddGame(GetLeague(), MakeBoxscore(1, 2));
    SaveDataDisk(FDisk);
  };
  EXPECT_NO_THROW(addGameWithout("STeamOFP.DAT"));
  EXPECT_THROW(addGameWithout("TeamDef.DAT"), platform::EFileError);
}

}  // namespace storage
