#include <algorithm>
#include <gtest/gtest.h>
#include <set>

#include "storage/disks/DistributedLeague.h"
#include "storage/disks/InstallDataDisk.h"
#include "storage/files/RecordFile.h"
#include "storage/season/Schedule.h"
#include "storage/settings/Profile.h"
#include "tests/support/TestLeague.h"
#include "tools/compiler/ManagerCompiler.h"
#include "tools/league/Distribution.h"
#include "tools/league/LeagueMaker.h"
#include "tools/league/LeagueSource.h"

namespace starter {

namespace {

using namespace storage;

// The league of the installation.
class LeagueMaker : public testing::Test {
protected:
  static void SetUpTestSuite() {
    Home = new support::TTestHome;
    compiler::CompileManager(DATA "/managers/tarrant.mgr", platform::GetDataFolder() / "Managers");
    Disk = new TDataDisk(platform::GetDataFolder(), "Test");
    Disk->SetProfile(FirstUserDisk, "Test");
    MakeLeague(*Disk, DATA "/league");
  }
  static void TearDownTestSuite() {
    delete Disk;
    delete Home;
  }

  static inline support::TTestHome* Home = nullptr;
  static inline TDataDisk* Disk = nullptr;
};

struct RCounts {
  int Runs = 0, Hits = 0, Homers = 0, Walks = 0, Strikeouts = 0, HitBatsmen = 0, Outs = 0, Wins = 0, Steals = 0;
  bool operator==(const RCounts&) const = default;
};

// The nine who start most games.
std::vector<TPlayerId> GetRegulars(const TTeamSchedule& usual) {
  constexpr double againstLeft = 0.3;
  std::map<TPlayerId, double> starts;
  for (const auto& [lineups, share] :
       {std::pair(&usual.AgainstRight, 1 - againstLeft), {&usual.AgainstLeft, againstLeft}}) {
    for (const auto& lineup : *lineups) {
      for (int slot = 1; slot < TLineup::SlotCount; ++slot) {
        starts[lineup->GetSlot(slot).Player] += share / static_cast<double>(lineups->size());
      }
    }
  }
  std::vector<TPlayerId> players;
  for (const auto& [player, count] : starts) players.push_back(player);
  std::ranges::stable_sort(players, std::greater(), [&](TPlayerId player) { return starts[player]; });
  players.resize(9);
  return players;
}

bool IsValidResult(int result, bool isSecond) {
  return isSecond ? (result >= 1 && result <= 8) || result == 11 : result >= 0 && result <= 42;
}

}  // namespace

TEST_F(LeagueMaker, GivesEachOrganizationStatisticsThatBalance) {
  // Players are stored on the disk in the order of the organizations.
  const std::size_t half = Disk->GetPlayers().size() / 2;
  for (const std::size_t first : {std::size_t{0}, half}) {
    RCounts batting, pitching;
    int losses = 0;
    for (std::size_t i = first; i < first + half; ++i) {
      const TSeasonStats& season = *Disk->GetPlayers()[i]->GetSeasonStats();
      const RBattingRecord& b = season.Batting;
      const RPitchingRecord& p = season.Pitching;
      batting.Runs += b.Runs, pitching.Runs += p.Runs;
      batting.Hits += b.Hits, pitching.Hits += p.Hits;
      batting.Homers += b.HomeRuns, pitching.Homers += p.HomeRuns;
      batting.Walks += b.Walks, pitching.Walks += p.Walks;
      batting.Strikeouts += b.Strikeouts, pitching.Strikeouts += p.Strikeouts;
      batting.HitBatsmen += b.HitByPitch, pitching.HitBatsmen += p.HitBatsmen;
      batting.Outs += b.Putouts, pitching.Outs += p.Outs;
      batting.Steals += b.StolenBases;
      if (p.Outs > 0) pitching.Steals += season.Extra.StolenBasesAllowed;  // a catcher counts them, too
      pitching.Wins += p.Wins;
      losses += p.Losses;
    }
    batting.Wins = losses;
    EXPECT_EQ(batting, pitching);
    EXPECT_EQ(losses, 16 * 162 / 2);
  }
}

TEST_F(LeagueMaker, GivesEachTeamAllThatItNeedsToPlay) {
  ASSERT_EQ(Disk->GetOrganizations().size(), 2u);
  for (const auto& organization : Disk->GetOrganizations()) {
    ASSERT_EQ(organization->GetTeams().size(), 16u);
    const TSchedule& schedule = organization->GetSchedule();
    std::set<std::string> lastNames;  // the announcer uses no others
    for (const auto& team : organization->GetTeams()) {
      SCOPED_TRACE(team->GetFullName());
      EXPECT_EQ(team->GetRoster().size(), 25u);
      for (const TPlayer* player : team->GetRosterPlayers()) {
        EXPECT_TRUE(lastNames.insert(player->GetRecord().LastName).second) << player->GetRecord().LastName;
      }
      EXPECT_NE(team->GetPartner(), nullptr);
      EXPECT_LE(team->GetLineups().size(), RDistributedTeam().Lineups.size());
      const TTeamSchedule& usual = *schedule.GetTeamScheduleById(team->GetId());
      EXPECT_EQ(usual.Manager.value().GetMode(), TManagerMode::Auto);
      EXPECT_EQ(usual.Rotation.size(), 5u);
      for (const TLineupList* lineups : {&usual.AgainstRight, &usual.AgainstLeft}) {
        ASSERT_FALSE(lineups->empty());
        for (const auto& lineup : *lineups) {
          EXPECT_TRUE(lineup.value().GetInfo().Complete && lineup->GetInfo().UsesDH);
          EXPECT_TRUE(team->FindLineup(lineup->GetName())) << "or nobody could change it";
        }
      }
      int games = 0, inARow = 0, longest = 0;
      for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
        const bool plays = schedule.GetTeamGame(team->GetId(), day) != nullptr;
        games += plays;
        inARow = plays ? inARow + 1 : 0;
        longest = std::max(longest, inARow);
      }
      EXPECT_EQ(games, 162);
      EXPECT_LE(longest, 20);
    }
  }
}

TEST_F(LeagueMaker, BeginsRotationsWithTheBestPitcher) {
  for (const TTeamSchedule& usual : Disk->GetOrganizations().front()->GetSchedule().GetTeamSchedules()) {
    const auto getGrade = [](const auto& entry) {
      return Disk->GetPlayerById(entry->GetInfo().Pitcher)->GetRecord().StartingGrade;
    };
    EXPECT_TRUE(std::ranges::is_sorted(usual.Rotation, std::greater(), getGrade)) << ToInt(usual.Team);
  }
}

TEST_F(LeagueMaker, NeverLeavesAGameToTheBench) {
  const TOrganization& league = *Disk->GetOrganizations().front();
  std::map<std::string, double> regulars;  // in a lineup, on average of all teams
  for (const auto& team : league.GetTeams()) {
    const TTeamSchedule& usual = *league.GetSchedule().GetTeamScheduleById(team->GetId());
    for (const TLineup& lineup : team->GetLineups()) {
      for (const TPlayerId player : GetRegulars(usual)) {
        if (lineup.FindPlayerSlot(player) != 0) regulars[lineup.GetName()] += 1.0 / 16;
      }
    }
  }
  for (const auto& [lineup, men] : regulars) EXPECT_GE(men, 6) << lineup;
}

TEST_F(LeagueMaker, GivesPlayersCardsWithinTheirRanges) {
  std::set<std::string> names;
  for (const auto& player : Disk->GetPlayers()) {
    const RPlayerRecord& card = player->GetRecord();
    SCOPED_TRACE(player->GetName(TNameFormat::FirstLast));
    EXPECT_TRUE(names.insert(player->GetName(TNameFormat::FirstLast)).second);
    EXPECT_TRUE(std::ranges::all_of(card.CardResults, [](int result) { return IsValidResult(result, false); }));
    EXPECT_TRUE(std::ranges::all_of(card.SecondColumn, [](int result) { return IsValidResult(result, true); }));
    EXPECT_GE(card.Age, 18);
    EXPECT_EQ(player->GetFieldingError(), "");
    const bool isPitcher = card.PrimaryPosition == 1;
    EXPECT_EQ(player->GetPitchingGrades() != TPitchingGrades::None, isPitcher);
    constexpr struct { int Least, Most; } ratings[] = {{1, 2}, {5, 9}, {2, 5}, {5, 9}, {3, 6}, {6, 10}, {1, 3}};
    EXPECT_GT(card.FieldingRatings.at(card.PrimaryPosition - 1u), 0);
    for (std::size_t i = 0; i < std::size(ratings); ++i) {
      const int rating = card.FieldingRatings[i];
      EXPECT_TRUE(rating == 0 || (rating >= ratings[i].Least && rating <= ratings[i].Most)) << i;
    }
  }
}

// The season's disk holds the league in an older form: what it says of a team leads to the same players.
TEST_F(LeagueMaker, IsDistributedWithAllItsTeams) {
  const platform::TTestFolder folder;
  SaveDataDisk(*Disk);
  WriteDistribution(*Disk, SeasonYear, folder.GetPath());
  const auto source = CheckInstallDisk(folder.GetPath());
  ASSERT_TRUE(source);
  EXPECT_EQ(source->Year, SeasonYear);

  const auto read = [&](std::string_view name) {
    return platform::GetDisk().Read(folder / (std::string(name) + '.' + source->Extension));
  };
  const RDFSFile<RDistributedLeague> leagues(read("LRECS"), "LRECS");
  const RDFSFile<RDistributedTeam> teams(read("TRECS"), "TRECS");
  ASSERT_EQ(leagues.DFSFileRecordCount(), 2u);
  for (std::size_t i = 0; i < 2; ++i) {
    const TOrganization& organization = *Disk->GetOrganizations()[i];
    const RDistributedLeague league = leagues.DFSFileReadRecord(i);
    EXPECT_EQ(league.Name, organization.GetName());
    ASSERT_EQ(league.TeamCount, organization.GetTeams().size());
    for (std::size_t place = 0; place < league.TeamCount; ++place) {
      const TTeam& team = *organization.GetTeams()[place];
      SCOPED_TRACE(team.GetFullName());
      const RDistributedLeague::RDivision& division = league.Divisions.at(league.Teams[place].Division - 1u);
      EXPECT_EQ(division.Name, team.GetDivision()->GetName());
      EXPECT_EQ(league.Conferences.at(division.Conference - 1u), team.GetConference()->GetName());

      const RDistributedTeam record = teams.DFSFileReadRecord(league.Teams[place].Number - 1u);
      EXPECT_EQ(record.City + ' ' + record.Name, team.GetFullName());
      for (std::size_t number = 0; number < team.GetLineups().size(); ++number) {
        const TLineup& lineup = team.GetLineups()[number];
        EXPECT_EQ(record.Lineups[number].Name, lineup.GetName());
        for (int slot = 1; slot <= TLineup::SlotCount; ++slot) {
          const auto& [rosterPlace, position] = record.Lineups[number].Slots.at(slot - 1u);
          const int player = rosterPlace == 0 ? 0 : record.Roster.at(rosterPlace - 1u);
          EXPECT_EQ(player, ToInt(lineup.GetSlot(slot).Player));
          EXPECT_EQ(position, ToInt(lineup.GetSlot(slot).Position));
        }
      }
    }
  }
}

TEST_F(LeagueMaker, IsTheSameWhenItIsInstalledFromItsDistribution) {
  const platform::TTestFolder folder;
  SaveDataDisk(*Disk);
  WriteDistribution(*Disk, SeasonYear, folder.GetPath());
  TBaseballProfile settings;
  const RInstallOffer offer = EvaluateFolder(settings, folder.GetPath());
  InstallDataDisk(settings, offer);
  const TDataDisk installed(settings.GetDataFolder(), offer.Folder);
  ASSERT_EQ(installed.GetPlayers().size(), Disk->GetPlayers().size());

  const TOrganization& league = *Disk->GetOrganizations()[0];
  const TOrganization& copy = *installed.GetOrganizations()[0];
  EXPECT_EQ(copy.GetSchedule().CountRemainingGames(), league.GetSchedule().CountRemainingGames());
  ASSERT_EQ(copy.GetTeams().size(), league.GetTeams().size());
  for (const auto& team : league.GetTeams()) {
    SCOPED_TRACE(team->GetFullName());
    const TTeam& same = *copy.FindTeam(team->GetId());
    EXPECT_EQ(same.GetFullName(), team->GetFullName());
    EXPECT_EQ(same.GetDivision()->GetLongName(), team->GetDivision()->GetLongName());
    EXPECT_EQ(same.GetRoster(), team->GetRoster());
    EXPECT_EQ(same.GetAbbreviation(), team->GetAbbreviation());
    EXPECT_EQ(same.GetBallparkCode(), team->GetBallparkCode());
    EXPECT_EQ(same.GetEffectiveRules()->GetBlock(), team->GetEffectiveRules()->GetBlock());
    ASSERT_EQ(same.GetLineups().size(), team->GetLineups().size());
    for (const TLineup& lineup : team->GetLineups()) {
      const TLineup* found = same.FindLineup(lineup.GetName());
      ASSERT_TRUE(found) << lineup.GetName();
      for (int slot = 1; slot <= TLineup::SlotCount; ++slot) EXPECT_EQ(found->GetSlot(slot), lineup.GetSlot(slot));
    }
  }
}

TEST(LeagueSource, NamesTheLineThatItDoesntUnderstand) {
  const platform::TTestFolder folder;
  const std::filesystem::path file = folder.GetPath() / "source.txt";
  const struct {
    void (*Load)(const std::filesystem::path& file);
    const char *Text, *Error;
  } cases[] = {
      {[](const auto& f) { LoadLeague(f); }, "team \"Port\" \"Nine\" PRT GENR", "A team lies in a division."},
      {[](const auto& f) { LoadLeague(f); }, "conference \"West\" WESTERN", "WESTERN has more than 4 letters."},
      {[](const auto& f) { LoadLeague(f); },
       "conference \"West\" W\ndivision \"Top\" T\nteam \"Port\" \"Nine\" PRT GENR\nteam \"Prat\" \"Elks\" PRT GENR",
       "Another team is called PRT."},
      {[](const auto& f) { CheckBallparks(LoadLeague(f), DATA "/parks/CMakeLists.txt"); },
       "conference \"West\" W\ndivision \"Top\" T\nteam \"Port\" \"Nine\" PRT GNER", "No ballpark is called GNER."},
      {[](const auto& f) { LoadNames(f); }, "origin one 60\norigin two 41",
       "With this one the origins' shares are more than 100."},
      {[](const auto& f) { LoadStars(f); }, "star PRT c \"Joe\" \"Doe\" 30 bats left throws left contact 162",
       "A skill is 0 to 100."},
      {[](const auto& f) { LoadNames(f); }, "first \"Joe\"", "Names belong to an origin."},
      {[](const auto& f) { LoadNames(f); }, "origin all 100\nlast \"Jos\xc3\xa9\"", "Names have plain letters."},
      {[](const auto& f) { LoadStars(f); }, "star PRT dh \"Joe\" \"Doe\" 30", "dh is no position."},
  };
  for (const auto& c : cases) {
    const std::string text = c.Text;
    platform::GetDisk().Write(file, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    const int line = 1 + static_cast<int>(std::ranges::count(text, '\n'));
    try {
      c.Load(file);
      ADD_FAILURE() << text;
    } catch (const std::exception& error) {
      EXPECT_EQ(error.what(), file.string() + ':' + std::to_string(line) + ": " + c.Error);
    }
  }
}

}  // namespace starter
