#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "dialogs/pickers/Selection.h"
#include "reports/statistics/entities/Standings.h"
#include "storage/disks/DataDisks.h"
#include "storage/season/Schedule.h"
#include "tests/support/TestLeague.h"

namespace dialogs {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Selection : public testing::Test {
protected:
  Selection() {
    for (int number : {1900, 32768}) {
      const std::string name = "D-" + std::to_string(number);
      FSettings.WriteString("Data Disks", std::to_string(number), "1998,,Season," + name + ",0");
      storage::TDataDisk disk(FSettings.GetDataFolder(), name);
      support::FillWithLeague(disk, 4, 0);
      storage::SaveDataDisk(disk);
    }
    FDisks.emplace(FSettings);
    FLeague = FDisks->GetDataDiskList()[1]->GetOrganizations()[0].get();
  }

  support::TTestHome FHome;
  storage::TBaseballProfile FSettings;
  std::optional<storage::TDataDiskCollection> FDisks;
  storage::TOrganization* FLeague;
};

TEST_F(Selection, StartsWithTheLastOne) {
  const struct {
    const char *Disk, *Organization;
    bool HasDisk, HasOrganization;
  } cases[] = {
      {"5,d-32768", "1,Any", true, true},  // the name counts
      {"32768,D-32768", "0", true, false}, {"32768,D-32768", "7", true, false},
      {"32768,GONE", "1", false, false},   {"", "1", false, false},
  };
  for (const auto& c : cases) {
    FSettings.WriteString("COMMON", "DefaultDataDisk", c.Disk);
    FSettings.WriteString("COMMON", "DefaultOrganization", c.Organization);
    TSelection selection;
    selection.LoadDefaults(FSettings, "COMMON", *FDisks);
    EXPECT_EQ(selection.GetDataDisk(*FDisks), c.HasDisk ? &FLeague->GetDataDisk() : nullptr) << c.Disk;
    EXPECT_EQ(selection.GetOrganization(*FDisks), c.HasOrganization ? FLeague : nullptr) << c.Organization;
  }
  TSelection selection;
  selection.Set(&FLeague->GetDataDisk(), FLeague);
  selection.SaveDefaults(FSettings, "COMMON", *FDisks);
  EXPECT_EQ(FSettings.ReadString("COMMON", "DefaultDataDisk"), "32768,D-32768");
  EXPECT_EQ(FSettings.ReadString("COMMON", "DefaultOrganization"), "1,North Coast League");
}

TEST_F(Selection, ShowsStandingsAsNewspapersDo) {
  const auto& teams = FLeague->GetTeams();
  teams[0]->SetWinsLosses(6, 2);
  teams[2]->SetWinsLosses(2, 5);
  const statistics::TOrganizationStandings standings(*FLeague);
  const auto getTexts = [&](const storage::TBBComponent& component) {
    return GetStandingTexts(*standings.Find(component));
  };
  EXPECT_THAT(getTexts(*teams[0]), ElementsAre("New Harbor Nine 1", "6", "2", " .750", "--"));
  EXPECT_THAT(getTexts(*teams[2]), ElementsAre("New Harbor Nine 3", "2", "5", " .286", "  3.5"));
  EXPECT_THAT(getTexts(*teams[1]), ElementsAre("New Harbor Nine 2", "0", "0", " .000", "--"));
  EXPECT_THAT(getTexts(*FLeague->GetDivisions()[0]), ElementsAre("East", "", "", "", ""));
}

TEST_F(Selection, CutsTheSeasonFromNamesOfAllTimeTeams) {
  EXPECT_EQ(FormatTeamCaption("Nine '27", *FLeague), "Nine '27 (D-32768)");
  EXPECT_EQ(FormatTeamCaption("Nine '27", *FDisks->GetDataDiskList()[0]->GetOrganizations()[0]), "Nine  (D-1900)");
}

TEST_F(Selection, ListsTheGamesOfTheDay) {
  const auto id = [&](std::size_t team) { return FLeague->GetTeams()[team]->GetId(); };
  storage::TGameListCollection games;
  games.Games = {{.HomeTeam = id(0), .VisitingTeam = id(1)},
                 {.HomeTeam = id(2), .VisitingTeam = id(3), .Kind = storage::TGameKind::DoubleHeader, .GameOfDay = 2},
                 {.HomeTeam = storage::TComponentId(99), .VisitingTeam = id(0)}};
  EXPECT_THAT(GetLeagueGameLines(games, FLeague),
              ElementsAre("New Harbor Nine 2 at New Harbor Nine 1", "New Harbor Nine 4 at New Harbor Nine 3 Game 2",
                          "New Harbor Nine 1 at (Unknown)"));
  EXPECT_THAT(GetLeagueGameLines(games, nullptr).front(), "(Unknown) at (Unknown)");
}

TEST_F(Selection, WarnsWhenStatisticsAreNotSaved) {
  const auto& teams = FLeague->GetTeams();
  const storage::TTeam& stranger = *FDisks->GetDataDiskList()[0]->GetOrganizations()[0]->GetTeams()[0];
  EXPECT_THAT(GetTeamsWarnings(*teams[0], *teams[1]), ElementsAre());
  FLeague->SetFlag(storage::TOrganizationFlag::AIMActive, true);
  FLeague->SetFlag(storage::TOrganizationFlag::StatisticsLocked, true);
  EXPECT_THAT(GetTeamsWarnings(*teams[0], *teams[1]), ElementsAre(HasSubstr("(AIM)"), HasSubstr("North Coast League")));
  EXPECT_THAT(GetTeamsWarnings(*teams[0], *teams[0]), ElementsAre(HasSubstr("the same")));
  EXPECT_THAT(GetTeamsWarnings(stranger, *teams[0]), ElementsAre(HasSubstr("different organizations")));
}

}  // namespace
}  // namespace dialogs
