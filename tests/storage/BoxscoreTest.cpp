#include <gmock/gmock.h>

#include "storage/disks/SaveDataDisk.h"
#include "storage/files/ObjectStream.h"
#include "storage/season/Boxscore.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/season/Schedule.h"
#include "tests/support/Damage.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace storage {

using support::EditLine;
using TOrder = TTeamBoxscore::TOrder;

class Boxscore : public testing::Test {
protected:
  Boxscore() : FDisk(platform::GetDataFolder(), "Test") { support::FillWithLeague(FDisk, 2, 12); }

  TOrganization& GetLeague() { return *FDisk.GetOrganizations().front(); }
  TBoxscore MakeBoxscore() { return support::MakeBoxscore(*GetLeague().GetTeams()[0], *GetLeague().GetTeams()[1]); }

  static platform::TBytes Write(const TBoxscore& boxscore) {
    TObjWriter stream;
    WriteBoxscore(stream, boxscore);
    return stream.TakeBytes();
  }
  TBoxscore Read(const platform::TBytes& bytes) {
    TObjReader stream(bytes, "test");
    return ReadBoxscore(stream, FDisk);
  }

  support::TTestHome FHome;
  TDataDisk FDisk;
};

TEST_F(Boxscore, IsReadAsItWasWritten) {
  TBoxscore boxscore = MakeBoxscore();
  boxscore.Rules.InjuryRules = TInjuryRules::GameInjuries;
  TPlayerStats& shortstop = *boxscore.Home.Stats.Players[5];
  shortstop.Now.Record.Putouts = 3;
  shortstop.PushStint();
  shortstop.PushStint();
  shortstop.Now.Record.Position = TPosition::LeftField;
  boxscore.Home.Players[11].reset();  // a roster's place may be empty
  boxscore.Home.Statuses[11].reset();
  boxscore.Home.Stats.Players[11].reset();
  boxscore.Home.Statuses[3]->Condition = RConditionRecord{.Condition = TCondition::Tired};

  const platform::TBytes bytes = Write(boxscore);
  const TBoxscore restored = Read(bytes);
  EXPECT_EQ(Write(restored), bytes);
  EXPECT_EQ(restored.Status, TGameStatus::Final);
  EXPECT_EQ(restored.Rules.InjuryRules, TInjuryRules::GameInjuries);
  EXPECT_EQ(restored.GetInningCount(), 9);
  EXPECT_EQ(restored.Home.Team.Name, "Nine 2");
  EXPECT_EQ(restored.Home.Players[5]->GetRecord().LastName, "Player 6");
  EXPECT_EQ(restored.Home.Stats.Players[5]->GetStints().size(), 2u);
  EXPECT_EQ(restored.Home.Statuses[3]->Condition->Condition, TCondition::Tired);
  EXPECT_TRUE(restored.Home.StatisticsToDate.empty());
}

// Programs that only know the format find what they need at fixed places.
TEST_F(Boxscore, StoresPlainStatusesAndAFlagForStatisticsToDate) {
  TBoxscore boxscore = MakeBoxscore();
  boxscore.Rules.StatisticsToDate = true;
  boxscore.Home.StatisticsToDate = {{.Player = TPlayerId{14}, .AtBats = 70000}};
  const platform::TBytes bytes = Write(boxscore);
  EXPECT_EQ(bytes[35], 1);
  const platform::TBytes statuses = {12, 0, 0x46, 0x06, static_cast<std::uint8_t>(TRole::InGame)};
  EXPECT_FALSE(std::ranges::search(bytes, statuses).empty());
  EXPECT_EQ(Read(bytes).Home.StatisticsToDate.at(0).AtBats, 70000);
}

TEST_F(Boxscore, PutsPlayersInItsThreeOrders) {
  TTeamBoxscore team = MakeBoxscore().Home;
  const auto enter = [&team](int place, int slot, TPosition position, int entry, int pitchingEntry) {
    TPlayerStats& stats = *team.Stats.Players[static_cast<std::size_t>(place - 1)];
    stats.Now.BattingEntry = static_cast<std::int8_t>(entry);
    stats.Now.PitchingEntry = static_cast<std::int8_t>(pitchingEntry);
    stats.Now.Record.SlotAtEntry = static_cast<std::uint8_t>(slot);
    stats.Now.Record.Position = position;
    stats.Now.Record.Set(position == TPosition::Pitcher ? TGameFlag::Relieved : TGameFlag::PinchHitter);
  };
  enter(10, 5, TPosition::DesignatedHitter, 1, -1);
  enter(11, 9, TPosition::Pitcher, 2, 2);

  const auto getPlaces = [&team](TOrder order) {
    std::vector<int> places;
    for (const TBoxscoreElement& element : team.BuildElements(order)) places.push_back(ToInt(element.Index) + 1);
    return places;
  };
  EXPECT_THAT(getPlaces(TOrder::Batting), testing::ElementsAre(2, 3, 4, 5, 6, 10, 7, 8, 9, 1, 11));
  EXPECT_THAT(getPlaces(TOrder::Entry), testing::ElementsAre(2, 3, 4, 5, 6, 7, 8, 9, 1, 10, 11));
  EXPECT_THAT(getPlaces(TOrder::Pitching), testing::ElementsAre(1, 11));
}

TEST_F(Boxscore, SurvivesDamage) {
  SaveDataDisk(FDisk);
  TBoxscore boxscore = MakeBoxscore();
  boxscore.Home.Stats.Players[5]->PushStint();
  support::ExpectSurvivesDamage(Write(boxscore), [this](const platform::TBytes& bytes) { Read(bytes); });
}

TEST_F(Boxscore, IsRefusedWithWhatNoGameHas) {
  TBoxscore nowhere = MakeBoxscore(), neither = MakeBoxscore();
  support::EditLine(nowhere.Home, 4).Position = TPosition{255};
  support::EditLine(neither.Home, 1).Flags = 0;
  for (const TBoxscore& boxscore : {nowhere, neither}) EXPECT_THROW(Read(Write(boxscore)), platform::EFileError);
}

TEST_F(Boxscore, LiesInItsOrganizationsFolderOnceThatIsSaved) {
  EXPECT_EQ(GetBoxscoreFileName(TComponentId{12}, 45, 2), "T00012G2.045");
  EXPECT_EQ(GetBoxscoreFileName(TComponentId{12}, 1200, 1), "T00012G1.999");
  EXPECT_EQ(GetLeagueBoxscoreFileName(TComponentId{12}, 45), "T00012BX.046");

  TOrganization& league = GetLeague();
  SaveStandardBoxscore(league, "T00002G1.003", MakeBoxscore());
  TLeagueBoxscore forOthers;
  forOthers.Boxscore = MakeBoxscore();
  forOthers.AimRecords.emplace_back().Player = TPlayerId{3};
  SaveLeagueBoxscore(league, "T00002BX.001", forOthers);
  EXPECT_TRUE(LoadBoxscore(league, "T00002G1.003"));
  EXPECT_FALSE(platform::GetDisk().Exists(league.GetFolder()));
  SaveDataDisk(FDisk);

  TDataDisk disk(platform::GetDataFolder(), "Test");
  const TOrganization& reopened = *disk.GetOrganizations().front();
  EXPECT_TRUE(LoadBoxscore(reopened, "T00002G1.003"));
  EXPECT_FALSE(LoadBoxscore(reopened, "T00002G2.003"));
  EXPECT_EQ(LoadLeagueBoxscore(reopened, "T00002BX.001")->AimRecords.at(0).Player, TPlayerId{3});
}

TEST_F(Boxscore, OfUnscheduledGamesAreNumberedAndListedByTheirTime) {
  TOrganization& league = GetLeague();
  for (const char* file : {"GM2.BXS", "GM9.BXS", "GM.BXS", "GM0.BXS", "GMX.BXS"}) {
    league.GetFiles().Write(file, platform::TBytes(RGameReport::Size));
  }
  platform::GetDisk().CreateFolder(league.GetFolder() / "GM5.BXS");  // what can't be read doesn't hide the others
  EXPECT_EQ(GetUnscheduledGameCount(league), 3);
  const auto save = [&](std::uint8_t hour) {
    RGameReport report;
    report.Result.StartTime.Hour = hour;
    return SaveUnscheduledGame(league, report, MakeBoxscore());
  };
  EXPECT_EQ(save(20), "GM10.BXS");
  EXPECT_EQ(save(14), "GM11.BXS");
  EXPECT_TRUE(LoadUnscheduledGame(league, "GM11.BXS"));
  std::vector<std::string> files;
  for (const TUnscheduledGameListElement& game : CreateUnscheduledGameList(league)) files.push_back(game.File);
  EXPECT_THAT(files, testing::ElementsAre("GM2.BXS", "GM9.BXS", "GM11.BXS", "GM10.BXS"));

  league.GetSchedule().SetSeasonSettings({.InjuryRules = TInjuryRules::FatigueOnly});
  EXPECT_EQ(save(15), "");
  EXPECT_EQ(GetUnscheduledGameCount(league), 5);
}

}  // namespace storage
