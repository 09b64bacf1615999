#include <gtest/gtest.h>
#include <map>

#include "league/season/setup/GameSetup.h"
#include "league/season/setup/LineupSubstitutions.h"
#include "tests/support/TestLeague.h"

namespace season {
namespace {

using namespace storage;
using Names = std::vector<std::string>;

struct RMan {
  const char* Name;
  std::vector<int> Positions;  // his own first
  int Games;                   // started, or in the field
  THand Hand = THand::Right;
};

// The first nine after the pitchers are the regulars, in the order of their positions.
const RMan Men[] = {{"Ace", {1}, 30},    {"Lefty", {1}, 25, THand::Left},
                    {"Third", {1}, 20},  {"Closer", {1}, 0},
                    {"C", {2}, 120},     {"1B", {3}, 150},
                    {"2B", {4}, 150},    {"3B", {5, 6}, 150},
                    {"SS", {6}, 150},    {"LF", {7}, 150},
                    {"CF", {7}, 150},    {"RF", {7}, 150},
                    {"DH", {3}, 10},     {"LeftC", {2}, 40, THand::Left},
                    {"RightC", {2}, 20}, {"Corner", {3, 5}, 60}};

class Clubs : public testing::Test {
protected:
  Clubs() {
    Disk.SetProfile(32768, "Test");
    for (TTeam* team : {&Home, &Visitors}) {
      for (const RMan& man : Men) team->AddPlayer(AddMan(man));
    }
  }

  TPlayerId AddMan(const RMan& man) {
    RPlayerRecord record{.LastName = man.Name, .FirstName = std::to_string(Disk.GetPlayers().size())};
    record.PrimaryPosition = static_cast<std::uint8_t>(man.Positions[0]);
    record.Throws = record.Bats = man.Hand;
    for (const int position : man.Positions) record.FieldingRatings[position - 1] = position == 7 ? 2 : 5;
    auto season = std::make_shared<TSeasonStats>();
    if (man.Positions[0] == 1) (man.Games > 0 ? record.StartingGrade : record.ReliefGrade) = 10;
    season->Pitching.GamesStarted = static_cast<std::uint8_t>(man.Positions[0] == 1 ? man.Games : 0);
    season->Batting.FieldingGames = static_cast<std::uint16_t>(man.Games);
    return Disk.AddPlayer(record, season)->GetId();
  }

  static TPlayerId Find(const TTeam& team, std::string_view name) {
    return team.GetRoster()[std::ranges::find(Men, name, &RMan::Name) - Men];
  }

  static TLineup Starting(const TTeam& team, std::string_view pitcher) {
    TLineup lineup;
    lineup.SetSlot(10, Find(team, pitcher), TPosition::Pitcher);
    return lineup;
  }

  static TLineup Regulars(const TTeam& team, std::string_view catcher = "C") {
    TLineup lineup = Starting(team, "Ace");
    for (int slot = 1; slot <= 9; ++slot) lineup.SetSlot(slot, team.GetRoster()[slot + 3], TPosition(slot + 1));
    lineup.SetSlot(1, Find(team, catcher), TPosition::Catcher);
    return lineup;
  }

  std::string GetName(TPlayerId player) const {
    return player == TPlayerId::None ? "-" : Disk.GetPlayerById(player)->GetRecord().LastName;
  }

  // From the pitcher to the designated hitter.
  std::string ByPosition(const TLineup& lineup) const {
    std::array<TPlayerId, 11> players{};
    for (int slot = 1; slot <= 10; ++slot) players[ToInt(lineup.GetSlot(slot).Position)] = lineup.GetSlot(slot).Player;
    std::string text = GetName(players[1]);
    for (int position = 2; position <= 10; ++position) text += " " + GetName(players[position]);
    return text;
  }

  TLineup Check(const Names& out, const Names& tired, RLineupCheck check) {
    TPlayerStatusCollection statuses;
    for (const RMan& man : Men) {
      RConditionRecord& condition = statuses.emplace_back().emplace().Condition.emplace();
      condition.Condition = std::ranges::count(tired, man.Name) ? TCondition::Tired : TCondition::Ready;
      if (std::ranges::count(out, man.Name)) condition.Restriction = TRestriction::Injured;
    }
    TLineup lineup = Regulars(Home);
    check.DesignatedHitter = true;
    CheckPregameLineup(Home, statuses, check, Random, lineup);
    return lineup;
  }

  void PlanGames() {
    TRules rules;
    rules.DesignatedHitter = true;
    Organization.SetRules(rules);
    for (int day = 0; day < 4; ++day) {
      Schedule.AddScheduledGame(day, Home.GetId(), day == 1 ? TGameKind::DoubleHeader : TGameKind::Day,
                                Visitors.GetId());
    }
    for (const TTeam* team : {&Home, &Visitors}) {
      TTeamSchedule& plan = Schedule.EditTeamSchedule(team->GetId());
      plan.Rotation = {Starting(*team, "Ace"), Starting(*team, "Lefty"), Starting(*team, "Third")};
      plan.AgainstRight = {Regulars(*team)};
    }
    Schedule.EditTeamSchedule(Home.GetId()).AgainstLeft = {Regulars(Home, "RightC")};
  }

  support::TTestHome Folder;
  TDataDisk Disk{platform::GetDataFolder(), "Test"};
  TOrganization& Organization = Disk.CreateOrganization("Union");
  TTeam& Home = Organization.AddTeam(nullptr, "Gulls", "Harbor");
  TTeam& Visitors = Organization.AddTeam(nullptr, "Elks", "Ridge");
  TSchedule& Schedule = Organization.GetSchedule();
  platform::TRandom Random{1};
};

TEST_F(Clubs, WhoIsHurtOrTiredIsReplacedAsWellAsTheBenchAllows) {
  const struct {
    const char* What;
    Names Out, Tired;
    const char* Expected;
    RLineupCheck Check{};
  } cases[] = {
      {"all are fit", {}, {}, "Ace C 1B 2B 3B SS LF CF RF DH"},
      {"the next starter", {}, {"Ace"}, "Lefty C 1B 2B 3B SS LF CF RF DH"},
      {"the first pass leaves batters alone",
       {"Ace", "C"},
       {},
       "Lefty C 1B 2B 3B SS LF CF RF DH",
       {.OnlyPitcher = true}},
      {"a tired starter before a reliever", {"Ace", "Lefty"}, {"Third"}, "Third C 1B 2B 3B SS LF CF RF DH"},
      {"no starter is left", {"Ace", "Lefty", "Third"}, {}, "Closer C 1B 2B 3B SS LF CF RF DH"},
      {"the busier backup", {"C"}, {}, "Ace LeftC 1B 2B 3B SS LF CF RF DH"},
      {"platoon", {"C"}, {}, "Ace RightC 1B 2B 3B SS LF CF RF DH", {.PlatoonAgainst = THand::Left}},
      {"his second position", {}, {"3B"}, "Ace C 1B 2B Corner SS LF CF RF DH"},
      {"a starter moves over", {"SS"}, {}, "Ace C 1B 2B Corner 3B LF CF RF DH"},
      {"the last catcher hits", {"DH", "Corner", "LeftC"}, {}, "Ace C 1B 2B 3B SS LF CF RF RightC"},
      {"a reliever hits", {"DH", "Corner", "LeftC", "RightC"}, {}, "Ace C 1B 2B 3B SS LF CF RF Closer"},
  };
  for (const auto& c : cases) {
    const TLineup lineup = Check(c.Out, c.Tired, c.Check);
    EXPECT_EQ(ByPosition(lineup), c.Expected) << c.What;
    EXPECT_TRUE(lineup.GetInfo().Complete) << c.What;
    EXPECT_EQ(lineup.GetSlot(10).Position, TPosition::Pitcher) << c.What;
  }
}

TEST_F(Clubs, ALineupIsCompleteWheneverTenAreHealthy) {
  for (int round = 0; round < 2000; ++round) {
    Names out, tired;
    for (const RMan& man : Men) {
      const int draw = Random.Draw(3);
      if (draw < 2) (draw == 0 ? out : tired).push_back(man.Name);
    }
    const TLineup lineup = Check(out, tired, {.PauseConditions = static_cast<std::uint8_t>(round % 2 * 0xF8)});
    ASSERT_EQ(lineup.GetInfo().Complete, std::size(Men) - out.size() >= 10) << ByPosition(lineup);
    if (!lineup.GetInfo().Complete) continue;
    for (const std::string& name : out) ASSERT_EQ(lineup.FindPlayerSlot(Find(Home, name)), 0) << ByPosition(lineup);
  }
}

TEST_F(Clubs, TheRotationGoesByGameNumbersAndTheBattersByTheOtherStartersHand) {
  PlanGames();
  const struct {
    int Day, GameOfDay;
    const char *Home, *Visitors;
  } games[] = {{0, 1, "Ace C", "Ace C"},
               {1, 1, "Lefty RightC", "Lefty C"},  // the visitors have no lineup against left-handers
               {1, 2, "Third C", "Third C"},
               {2, 1, "Ace C", "Ace C"}};
  for (const auto& game : games) {
    const auto setup = GetGameSetup(Schedule, Visitors.GetId(), game.Day, game.GameOfDay, {}).value();
    EXPECT_EQ(ByPosition(setup.Home.Lineup), game.Home + std::string(" 1B 2B 3B SS LF CF RF DH"));
    EXPECT_EQ(ByPosition(setup.Visitors.Lineup), game.Visitors + std::string(" 1B 2B 3B SS LF CF RF DH"));
  }
  EXPECT_FALSE(GetGameSetup(Schedule, Home.GetId(), 9, 1, {}));
}

TEST_F(Clubs, AGamesOwnRulesAndLineupComeFirstAndGetTheSeasonsSettings) {
  PlanGames();
  RSeasonSettings settings = Schedule.GetSeasonSettings();
  settings.SeasonSegment = TSeasonSegment::Finals;
  Schedule.SetSeasonSettings(settings);
  TGame& game = *Schedule.EditTeamGame(Home.GetId(), 1);
  game.Rules[0].emplace().BuntForHit = true;
  game.Home.Lineups[1] = Regulars(Home, "LeftC");

  const RGameSetup second = GetGameSetup(Schedule, Home.GetId(), 1, 2, {}).value();
  EXPECT_TRUE(second.Rules.BuntForHit);
  EXPECT_EQ(second.Rules.SecondText, "Ridge Elks at Harbor Gulls Game 1");
  EXPECT_EQ(second.Rules.SeasonSegment, TSeasonSegment::Finals);
  EXPECT_EQ(ByPosition(second.Home.Lineup), "Ace LeftC 1B 2B 3B SS LF CF RF DH");
  EXPECT_EQ(ByPosition(second.Visitors.Lineup), "Third C 1B 2B 3B SS LF CF RF -");
  EXPECT_FALSE(GetGameRules(Schedule, Visitors.GetId(), 1, 1, {}).BuntForHit);
  EXPECT_EQ(Organization.GetRules()->SeasonSegment, TSeasonSegment::RegularSeason);
}

TEST_F(Clubs, InjuryManagementLinesUpTeamsThatHaveNoLineup) {
  PlanGames();
  for (const TTeam* team : {&Home, &Visitors}) {
    TTeamSchedule& plan = Schedule.EditTeamSchedule(team->GetId());
    plan.Rotation = plan.AgainstRight = plan.AgainstLeft = {};
  }
  RSeasonSettings settings = Schedule.GetSeasonSettings();
  settings.InjuryRules = TInjuryRules::FatigueOnly;
  Schedule.SetSeasonSettings(settings);
  const RGameSetup setup = PrepareGame(Schedule, Home.GetId(), 0, 1, {}, Random).value();
  for (const RSideSetup* side : {&setup.Home, &setup.Visitors}) {
    EXPECT_TRUE(side->Lineup.GetInfo().Complete) << ByPosition(side->Lineup);
  }
}

TEST_F(Clubs, InjuryManagementKeepsTheOrderWhenAManHasLeft) {
  PlanGames();
  RSeasonSettings settings = Schedule.GetSeasonSettings();
  settings.InjuryRules = TInjuryRules::FatigueOnly;
  Schedule.SetSeasonSettings(settings);
  const TLineup planned = Regulars(Home);
  const int gap = planned.FindPlayerSlot(Find(Home, "SS"));
  Home.RemovePlayer(Find(Home, "SS"));
  const TLineup lineup = PrepareGame(Schedule, Home.GetId(), 0, 1, {}, Random)->Home.Lineup;
  EXPECT_TRUE(lineup.GetInfo().Complete) << ByPosition(lineup);
  for (int slot = 1; slot <= 10; ++slot) {
    EXPECT_EQ(lineup.GetSlot(slot).Player == planned.GetSlot(slot).Player, slot != gap) << slot;
  }
}

TEST_F(Clubs, BenchRotationKeepsTheNextStartersOut) {
  PlanGames();
  RSeasonSettings settings = Schedule.GetSeasonSettings();
  settings.BenchRotation = true;
  Schedule.SetSeasonSettings(settings);
  const auto getBench = [&](int day) {
    return PrepareGame(Schedule, Home.GetId(), day, 1, {}, Random)->Home.Lineup.GetBench();
  };
  EXPECT_EQ(getBench(1), (std::vector{Find(Home, "Third"), Find(Home, "Ace")}));
  EXPECT_EQ(getBench(2), std::vector{Find(Home, "Lefty")});
  EXPECT_TRUE(getBench(3).empty());
}

}  // namespace
}  // namespace season
