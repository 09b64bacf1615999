#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "storage/disks/CopyOrganization.h"
#include "storage/season/AutoSave.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"
#include "tests/support/TestLeague.h"

namespace storage {

using testing::ElementsAre;

class Organization : public testing::Test {
protected:
  Organization() { FDisk.SetProfile(32768, ""); }

  support::TTestHome FHome;
  TDataDisk FDisk{platform::GetDataFolder(), "Test"};
  TOrganization& FLeague = FDisk.CreateOrganization("North Coast League");
};

TEST_F(Organization, PutsNewComponentsWhereTheyBelong) {
  const TTeam& free = FLeague.AddTeam(nullptr, "Gulls", "New Harbor");
  const TDivision& east = FLeague.AddDivision(nullptr, "East");  // takes in the team
  const TTeam& later = FLeague.AddTeam(nullptr, "Terns", "Old Harbor");
  const TConference& coast = FLeague.AddConference("Coast");  // takes in the division and the second team
  const TConference& inland = FLeague.AddConference("Inland");
  EXPECT_EQ(free.GetAbbreviation(), "NH");
  EXPECT_EQ(free.GetDivision(), &east);
  EXPECT_EQ(east.GetConference(), &coast);
  EXPECT_EQ(later.GetDivision(), nullptr);
  EXPECT_EQ(later.GetConference(), &coast);
  EXPECT_TRUE(coast.ContainsTeam(free.GetId()));
  EXPECT_FALSE(inland.ContainsTeam(free.GetId()));
  EXPECT_FALSE(free.Contains(free));
  EXPECT_EQ(ToInt(free.GetId()), 1);
  EXPECT_EQ(ToInt(east.GetId()), 32768);
  EXPECT_EQ(ToInt(coast.GetId()), 32769);
  EXPECT_THAT(coast.CreateComponentList(TComponentKind::Team), ElementsAre(&free, &later));

  TDivision& west = FLeague.AddDivision(&inland, "West");
  RComponentRecord record = west.GetRecord();
  record.Sequence = -1;
  west.SetRecord(record);
  EXPECT_EQ(FLeague.GetDivisions().front().get(), &west);
}

TEST_F(Organization, NamesItsTeamsInManyWays) {
  const TConference& coast = FLeague.AddConference("Coast", "C");
  const TDivision& east = FLeague.AddDivision(&coast, "East", "E");
  const TTeam& team = FLeague.AddTeam(&east, "Gulls", "New Harbor", "nhg");
  EXPECT_EQ(team.GetFullName(), "New Harbor Gulls");
  EXPECT_EQ(team.GetLongName(), "New Harbor Gulls");
  EXPECT_EQ(team.GetNameWithAbbreviation(), "New Harbor Gulls(NHG)");
  EXPECT_EQ(team.GetNameWithDivision(), "New Harbor Gulls (C E)");
  EXPECT_EQ(east.GetFullName(), "East");
  EXPECT_EQ(east.GetLongName(), "Coast East");
}

TEST_F(Organization, GivesTheRulesOfTheNearestThatHasSome) {
  const TConference& coast = FLeague.AddConference("Coast");
  TDivision& east = FLeague.AddDivision(&coast, "East");
  const TTeam& team = FLeague.AddTeam(&east, "Gulls", "New Harbor");
  EXPECT_EQ(team.GetEffectiveRules(), std::nullopt);
  TRules rules;
  rules.DesignatedHitter = true;
  FLeague.SetRules(rules);
  EXPECT_EQ(team.GetEffectiveRules()->Name, "North Coast League");
  EXPECT_TRUE(team.GetEffectiveRules()->DesignatedHitter);
  east.SetRules(TRules());
  EXPECT_FALSE(team.GetEffectiveRules()->DesignatedHitter);
  EXPECT_EQ(team.GetEffectiveRules()->ThirdText, "East");
  east.SetRules(std::nullopt);
  EXPECT_TRUE(team.GetEffectiveRules()->DesignatedHitter);
}

TEST_F(Organization, FindsTheTeamsOfAPlayerUntilTheyReleaseHim) {
  TTeam &gulls = FLeague.AddTeam(nullptr, "Gulls", ""), &terns = FLeague.AddTeam(nullptr, "Terns", "");
  const TPlayerId player = FDisk.AddPlayer({})->GetId();
  for (TTeam* team : {&terns, &gulls}) {
    EXPECT_TRUE(team->AddPlayer(player));
    EXPECT_FALSE(team->AddPlayer(player)) << "twice";
    EXPECT_FALSE(team->AddPlayer(TPlayerId{99})) << "not on the disk";
  }
  EXPECT_THAT(FLeague.GetTeamsOfPlayer(player), ElementsAre(&gulls, &terns));

  TLineup lineup("Usual");
  lineup.SetSlot(3, player, TPosition::Catcher);
  gulls.SetLineups({lineup});
  EXPECT_TRUE(gulls.RemovePlayer(player));
  EXPECT_EQ(gulls.FindLineup("USUAL")->FindPlayerSlot(player), 0);
  EXPECT_FALSE(terns.RemovePlayer(player)) << "no lineup has changed";
  EXPECT_TRUE(FLeague.GetTeamsOfPlayer(player).empty());
}

TEST_F(Organization, HasAFarmAsLongAsBothSaySo) {
  TOrganization& farm = FDisk.CreateOrganization("Farm League");
  TTeam &gulls = FLeague.AddTeam(nullptr, "Gulls", ""), &chicks = farm.AddTeam(nullptr, "Chicks", "");
  FLeague.SetAffiliation(TAffiliation::HasFarm, 2);
  gulls.SetAffiliation(TAffiliation::HasFarm, 1);
  EXPECT_FALSE(FLeague.HasFarm());
  farm.SetAffiliation(TAffiliation::IsFarm, 1);
  chicks.SetAffiliation(TAffiliation::IsFarm, 1);
  EXPECT_TRUE(FLeague.HasFarm());
  EXPECT_TRUE(gulls.HasFarm());
  EXPECT_EQ(chicks.GetPartner(), &gulls);
  FDisk.RemoveOrganization(farm);
  EXPECT_FALSE(FLeague.HasFarm());
  EXPECT_FALSE(gulls.HasFarm());
}

TEST_F(Organization, IsCopiedWithItsPlayersOrAsAFarm) {
  const TConference& coast = FLeague.AddConference("Coast");
  const TDivision& east = FLeague.AddDivision(&coast, "East");
  TTeam& gulls = FLeague.AddTeam(&east, "Gulls", "New Harbor");
  gulls.AddPlayer(FDisk.AddPlayer({})->GetId());
  TLineup lineup("Usual");
  lineup.SetProtected(true);
  gulls.SetLineups({lineup});
  gulls.SetWinsLosses(80, 70);
  FLeague.SetRules(TRules());
  FLeague.SetFlag(TOrganizationFlag::HasStatistics, true);

  const TOrganization& copy = CopyOrganization(FLeague, FDisk, {.Name = "Second League", .Rules = false});
  ASSERT_EQ(copy.GetTeams().size(), 1u);
  const TTeam& copied = *copy.GetTeams().front();
  EXPECT_EQ(copy.GetName(), "Second League");
  EXPECT_FALSE(copy.Is(TOrganizationFlag::HasStatistics));
  EXPECT_EQ(copied.GetEffectiveRules(), std::nullopt);
  EXPECT_EQ(copied.GetNameWithDivision(), "New Harbor Gulls (Coa Eas)");
  EXPECT_EQ(copied.GetGamesTotal(), 0);
  EXPECT_EQ(copied.GetRoster(), gulls.GetRoster());
  EXPECT_FALSE(copied.FindLineup("Usual")->IsProtected());

  const TOrganization& farm = CopyOrganization(FLeague, FDisk, {.Name = "Farm League", .AsFarm = true});
  EXPECT_EQ(gulls.GetPartner(), farm.GetTeams().front().get());
  EXPECT_TRUE(farm.GetTeams().front()->IsFarm());
  EXPECT_TRUE(farm.GetTeams().front()->GetRoster().empty());
}

TEST_F(Organization, IsCopiedWithItsSeasonUnplayed) {
  for (const char* name : {"Gulls", "Terns"}) FLeague.AddTeam(nullptr, name, "New Harbor");
  const TComponentId gulls{1}, terns{2};
  const TPlayer& player = *FDisk.AddPlayer({});
  TSchedule& schedule = FLeague.GetSchedule();
  schedule.SetSeasonSettings({.InjuryRules = TInjuryRules::FatigueOnly});
  schedule.EditTeamSchedule(terns).Rotation = {TLineup("$temp")};
  for (const int day : {0, 4}) schedule.AddScheduledGame(day, gulls, TGameKind::Night, terns);
  TGame& played = *schedule.EditTeamGame(gulls, 0);
  played.Rules[0].emplace().DesignatedHitter = true;
  played.Home.Lineups[0] = TLineup("$temp");
  played.SetGameState(1, TGameStatus::Final);
  schedule.EditTeamGame(gulls, 4)->EditGameHistory(1).Notes.emplace().DayLink = 0;  // a make-up game
  schedule.SetCurrentDay(5);
  schedule.GetAPMManager()->SaveStatus({.Player = player.GetId(), .Kind = TAimRecordKind::Current, .LastGameDay = 4});

  const RSeasonCopy season{.Segment = TSeasonSegment::Finals, .AIM = TAimRecordKind::Current};
  TOrganization& copy = CopyOrganization(FLeague, FDisk, {.Name = "Finals", .Rules = false, .Season = season});
  const TSchedule& copied = copy.GetSchedule();
  EXPECT_EQ(copied.GetSeasonSettings().SeasonSegment, TSeasonSegment::Finals);
  EXPECT_EQ(copied.GetSeasonLength(), 1);
  EXPECT_EQ(copied.GetGameState(gulls, 0, 1), TGameStatus::Ready);
  EXPECT_TRUE(copied.GetTeamGame(gulls, 0)->Rules[0]->DesignatedHitter) << "Rules come with the management.";
  EXPECT_TRUE(copied.GetTeamGame(gulls, 0)->Home.Lineups[0]);
  EXPECT_EQ(copied.GetTeamScheduleById(terns)->Rotation.size(), 1u);
  EXPECT_EQ(copied.GetAPMManager()->GetPlayerStatus(player, TAimRecordKind::Current).LastGameDay, 4 - 6);
  EXPECT_EQ(copy.FindTeam(gulls)->GetGamesAdjustment(), 5);

  // Tired players and the games that tired them stay together; without the ones, the others go.
  const RSeasonCopy anew{.AIM = TAimRecordKind::Initial};
  TOrganization& next = CopyOrganization(copy, FDisk, {.Name = "Next Year", .Season = anew});
  EXPECT_EQ(next.FindTeam(gulls)->GetGamesAdjustment(), 5);
  next.GetSchedule().DeleteSeasonFiles();
  EXPECT_EQ(next.FindTeam(gulls)->GetGamesAdjustment(), 0);

  const ROrganizationCopy plain{.Name = "Plain", .Rules = false, .Season = RSeasonCopy{.Management = false}};
  const TSchedule& other = CopyOrganization(FLeague, FDisk, plain).GetSchedule();
  EXPECT_FALSE(other.GetTeamGame(gulls, 0)->Rules[0]);
  EXPECT_FALSE(other.GetTeamGame(gulls, 0)->Home.Lineups[0]);
  EXPECT_FALSE(other.IsAIMOn());
}

TEST_F(Organization, KeepsCopiesOfItsFilesWhileASeasonIsPlayed) {
  const std::string folder = "Data/Test.WDD/ORG00001/";
  for (const char* name : {"schedule.org", "PLYROFF.DAT", "TEAMOFP.I00", "TEAMOFP.I01", "T00001RS.ORG"}) {
    FHome.Put(folder + name, name);
  }
  const auto before = FHome.GetContent();
  AutoSaveSchedule(FLeague);
  auto expected = before;
  expected[folder + "schedule.or_"] = "schedule.org";
  expected[folder + "PLYROFF.DA_"] = "PLYROFF.DAT";
  expected[folder + "TEAMOFP.I0_"] = "TEAMOFP.I00";
  EXPECT_EQ(FHome.GetContent(), expected);
  DeleteAutoSaveFiles(FLeague);
  EXPECT_EQ(FHome.GetContent(), before);
}

TEST_F(Organization, SortsPlayersByItsKeysThenById) {
  const auto add = [this](const char* name, std::uint8_t position, std::uint8_t starting, std::uint8_t rating,
                          std::uint16_t outs) {
    RPlayerRecord record{.StartingGrade = starting, .PrimaryPosition = position};
    record.LastName = name;
    record.FieldingRatings[position - 1u] = rating;
    auto season = std::make_shared<TSeasonStats>();
    season->Pitching = {.Outs = outs, .EarnedRuns = 3, .Strikeouts = 5};
    FDisk.AddPlayer(record, season);
  };
  add("Reliever", 1, 0, 1, 27);
  add("Starter", 1, 9, 1, 54);
  add("catcher B", 2, 0, 6, 0);
  add("Catcher A", 2, 0, 6, 0);
  add("Best Catcher", 2, 0, 9, 0);
  add("Outfielder", 7, 0, 1, 0);
  TTeam& team = FLeague.AddTeam(nullptr, "Gulls", "");
  team.AddPlayer(TPlayerId{6});

  using TKey = TPlayerSortKey;
  const struct {
    const char* Case;
    TPlayerSortKeys Keys;
    std::vector<int> Order;
  } cases[] = {
      {"rating in group, then name", {TKey::RatingInGroup, TKey::Name}, {5, 4, 3, 6, 2, 1}},
      {"earned run average", {TKey::EarnedRunAverage}, {2, 1, 3, 4, 5, 6}},
      {"strikeouts per nine innings", {TKey::StrikeoutsPerNine}, {1, 2, 3, 4, 5, 6}},
      {"team", {TKey::Team, TKey::Name}, {6, 5, 4, 3, 1, 2}},
      {"unknown key", {TKey{99}}, {1, 2, 3, 4, 5, 6}},
  };
  for (const auto& c : cases) {
    TPlayerGeneralSort sort(c.Keys, &FLeague);
    for (const auto& player : FDisk.GetPlayers()) sort.Insert(*player);
    sort.Insert(*FDisk.GetPlayers().front());  // nobody stands there twice
    std::vector<int> order;
    for (const TPlayer* player : sort.GetPlayers()) order.push_back(ToInt(player->GetId()));
    EXPECT_EQ(order, c.Order) << c.Case;
  }
}

}  // namespace storage
