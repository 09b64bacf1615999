#include <gtest/gtest.h>

#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"
#include "storage/season/Statistics.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace storage {
namespace {

constexpr TComponentId One{1}, Two{2}, Three{3}, Four{4};
constexpr TPlayerId Player{1};

struct RChange {
  const char* Name;
  void (*Make)(TOrganization& league);
};

// Each starts with the league as the one before has left it.
const RChange Changes[] = {
    // the schedule
    {"AddScheduledGame", [](auto& league) { league.GetSchedule().AddScheduledGame(3, One, TGameKind::Day, Two); }},
    {"EditTeamGame", [](auto& league) { league.GetSchedule().EditTeamGame(One, 3)->Home.Lineups[0] = TLineup("$"); }},
    {"SetGameKind", [](auto& league) { league.GetSchedule().SetGameKind(One, 3, TGameKind::DoubleHeader); }},
    {"SetGameState", [](auto& league) { league.GetSchedule().SetGameState(One, 3, 1, TGameStatus::Final); }},
    {"DeleteGame", [](auto& league) { league.GetSchedule().DeleteGame(One, 3); }},
    {"SetCurrentDay", [](auto& league) { league.GetSchedule().SetCurrentDay(5); }},
    {"EditTeamSchedule", [](auto& league) { league.GetSchedule().EditTeamSchedule(Three).Rotation = {TLineup("$")}; }},
    {"TSchedule::RemoveTeam", [](auto& league) { league.GetSchedule().RemoveTeam(Three); }},
    {"SetSeasonSettings",
     [](auto& league) { league.GetSchedule().SetSeasonSettings({.InjuryRules = TInjuryRules::AllInjuries}); }},

    // what games leave behind
    {"SaveStatus",
     [](auto& league) {
       league.GetSchedule().GetAPMManager()->SaveStatus(
           {.Player = Player, .Kind = TAimRecordKind::Current, .LastGameDay = 4});
     }},
    {"DeleteCurrentRecords", [](auto& league) { league.GetSchedule().GetAPMManager()->DeleteCurrentRecords(); }},
    {"AppendInjury", [](auto& league) { AppendInjury(league, {.Player = Player, .Length = 6}); }},
    {"AddGame",
     [](auto& league) { AddGame(league, support::MakeBoxscore(*league.FindTeam(One), *league.FindTeam(Two))); }},
    {"DeleteSeasonFiles", [](auto& league) { league.GetSchedule().DeleteSeasonFiles(); }},

    // a team
    {"SetBallparkCode", [](auto& league) { league.FindTeam(One)->SetBallparkCode("BAY"); }},
    {"RemovePlayer", [](auto& league) { league.FindTeam(One)->RemovePlayer(Player); }},
    {"AddPlayer", [](auto& league) { league.FindTeam(One)->AddPlayer(Player); }},
    {"SetRoster", [](auto& league) { league.FindTeam(One)->SetRoster({Player}); }},
    {"SetLineups", [](auto& league) { league.FindTeam(One)->SetLineups({TLineup("New")}); }},
    {"EditLineups", [](auto& league) { league.FindTeam(One)->EditLineups().AddSymbol(TLineup("Newer")); }},

    // the league's structure
    {"SetNames", [](auto& league) { league.FindTeam(One)->SetNames("Gulls", "Port Ellis", "PE"); }},
    {"SetRules", [](auto& league) { league.GetDivisions().front()->SetRules(TRules()); }},
    {"SetAffiliation", [](auto& league) { league.FindTeam(One)->SetAffiliation(TAffiliation::HasFarm, 2); }},
    {"AddConference", [](auto& league) { league.AddConference("Inland"); }},
    {"AddDivision", [](auto& league) { league.AddDivision(league.GetConferences().back().get(), "North"); }},
    {"SetParentComponent",
     [](auto& league) { league.FindTeam(One)->SetParentComponent(*league.GetDivisions().back()); }},
    {"AddTeam", [](auto& league) { league.AddTeam(nullptr, "Terns", "Old Harbor"); }},
    {"RemoveComponent", [](auto& league) { league.RemoveComponent(*league.FindTeam(Four)); }},

    // the players
    {"EditPlayer", [](auto& league) { league.GetDataDisk().EditPlayer(Player)->SetRecord({.LastName = "Smith"}); }},
    {"TDataDisk::AddPlayer", [](auto& league) { league.GetDataDisk().AddPlayer({.LastName = "Jones"}); }},
    {"EditPlayerSorts", [](auto& league) { league.GetDataDisk().EditPlayerSorts().AddSymbol({}); }},
};

}  // namespace

TEST(SavedChanges, AreAllThatWereMade) {
  const support::TTestHome home;
  TDataDisk disk(platform::GetDataFolder(), "Test");
  support::FillWithLeague(disk, 4, 10);
  SaveDataDisk(disk);
  for (const RChange& change : Changes) {
    const auto before = home.GetContent();
    TOrganization& league = *disk.GetOrganizations().front();
    change.Make(league);
    EXPECT_TRUE(HasChanges(disk)) << change.Name << " can be lost: nobody would ask.";
    SaveDataDisk(disk);
    EXPECT_TRUE(home.GetContent() != before) << change.Name << " changes the league, but marks nothing to be saved.";

    league.GetSchedule().SetModified();
    for (const auto& team : league.GetTeams()) team->MarkModified();
    EXPECT_FALSE(HasChanges(disk)) << "after " << change.Name;
  }
}

}  // namespace storage
