#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "league/season/results/SeasonReset.h"
#include "league/season/schedules/CSVSchedule.h"
#include "league/season/schedules/RainOuts.h"
#include "league/season/schedules/ScheduleLimits.h"
#include "league/season/schedules/ScheduleWeek.h"
#include "tests/support/TestLeague.h"

namespace season {

namespace {

using namespace storage;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using TDateKind = RMakeUpDate::TKind;

// Four teams whose names are hard to tell apart; their season begins on December 30, 2049.
class ScheduleChanges : public testing::Test {
protected:
  ScheduleChanges() {
    FOrganization.AddConference("League", "L1");
    A = FOrganization.AddTeam(nullptr, "Sharks", "Palm").GetId();
    B = FOrganization.AddTeam(nullptr, "Gulls", "Palm Key").GetId();
    C = FOrganization.AddTeam(nullptr, "Reds", "Dover, N.H.").GetId();
    D = FOrganization.AddTeam(nullptr, "\"Blues\"", "Dover, N.H.").GetId();
    for (const auto& team : FOrganization.GetTeams()) team->SetParentComponent(*FOrganization.GetConferences().front());
    FSchedule.SetSeasonSettings({.StartDate = {.Day = 30, .Month = 12, .Year = 2049}});
  }

  // "0:B@A/1": day, visitors, home team and kind.
  std::string Describe() const {
    const auto name = [this](TComponentId team) { return static_cast<char>('A' + ToInt(team) - ToInt(A)); };
    std::string text;
    for (int day = 0; day < FSchedule.GetSeasonLength(); ++day) {
      for (const TGame* game : FSchedule.GetGames(day)) {
        text += (text.empty() ? "" : " ") + std::to_string(day) + ":" + name(game->Visitors.Team) + "@" +
                name(game->Home.Team) + "/" + std::to_string(static_cast<int>(game->Kind));
      }
    }
    return text;
  }

  bool Import(std::string_view text) {
    const RScheduleFile file = ParseCSVSchedule(text, FSchedule.GetSeasonSettings().StartDate.Year);
    return ImportCSVSchedule(FSchedule, file, MatchTeams(FOrganization, file.GetKeys()), true);
  }

  support::TTestHome FHome;
  TDataDisk FDisk{platform::GetDataFolder(), "Test"};
  TOrganization& FOrganization = FDisk.CreateOrganization("League");
  TSchedule& FSchedule = FOrganization.GetSchedule();
  TComponentId A, B, C, D;
};

}  // namespace

TEST_F(ScheduleChanges, AWeekOffersTheDaysAndTeamsThatAreFree) {
  FSchedule.AddScheduledGame(0, A, TGameKind::Day, B);
  FSchedule.AddScheduledGame(1, A, TGameKind::Day, C);
  FSchedule.AddScheduledGame(2, B, TGameKind::Day, A);
  FSchedule.AddScheduledGame(3, C, TGameKind::Day, B);
  RScheduleWeek week = GetScheduleWeek(FSchedule, A, 0);
  EXPECT_THAT(week.DayEnabled, ElementsAre(true, false, false, true, true, true, true));
  EXPECT_EQ(GetPossibleVisitors(FSchedule, week).size(), 3u);
  week.DayKind[3] = TDayKind::Evening;
  EXPECT_THAT(GetPossibleVisitors(FSchedule, week), ElementsAre(FOrganization.FindTeam(D), FOrganization.FindTeam(B)));

  week.DayKind[0] = week.DayKind[4] = TDayKind::Doubleheader;
  EXPECT_THAT(SetScheduleWeek(FSchedule, week), ElementsAre(HasSubstr("January 2, 2050 was not changed because Palm")));
  EXPECT_EQ(Describe(), "0:B@A/3 1:C@A/1 2:A@B/1 3:B@C/1 4:B@A/3");
}

TEST_F(ScheduleChanges, AnotherVisitorTakesOverTheWeeksGames) {
  FSchedule.AddScheduledGame(0, A, TGameKind::Night, B);
  RScheduleWeek week = GetScheduleWeek(FSchedule, A, 0);
  week.Visitor = C;
  EXPECT_THAT(SetScheduleWeek(FSchedule, week), IsEmpty());
  EXPECT_EQ(Describe(), "0:C@A/2");

  week = {.Home = A, .FirstDay = LastScheduleDay, .Visitor = B, .DayEnabled = {true, true}};
  week.DayKind.fill(TDayKind::Afternoon);
  EXPECT_THAT(SetScheduleWeek(FSchedule, week), ElementsAre(HasSubstr("999 days")));
  EXPECT_EQ(Describe(), "0:C@A/2 999:B@A/1");
}

TEST_F(ScheduleChanges, AGameThatBecomesADoubleheaderKeepsItsLineupAndManager) {
  TGame& game = *FSchedule.AddScheduledGame(0, A, TGameKind::Day, B);
  game.Rules[0].emplace().BuntForHit = true;
  for (const auto side : {&TGame::Home, &TGame::Visitors}) {
    (game.*side).Managers[0].emplace().SetMode(storage::TManagerMode::Manual);
    (game.*side).Lineups[0].emplace().SetName("Sunday");
  }
  RScheduleWeek week = GetScheduleWeek(FSchedule, A, 0);
  for (const TDayKind kind : {TDayKind::Doubleheader, TDayKind::Evening}) {
    week.DayKind[0] = kind;
    EXPECT_THAT(SetScheduleWeek(FSchedule, week), IsEmpty());
    const TGame& now = *FSchedule.GetTeamGame(A, 0);
    EXPECT_EQ(static_cast<int>(now.Kind), static_cast<int>(kind));
    EXPECT_TRUE(now.Rules[0] && now.Rules[0]->BuntForHit);
    EXPECT_EQ(now.Visitors.Lineups[0]->GetName(), "Sunday");
    EXPECT_EQ(FSchedule.GetControlCode(A, 0, 1), storage::TGameControl::Manual);
  }
}

TEST_F(ScheduleChanges, ARainedOutDoubleheaderIsMadeUpUntilTheSeasonIsReset) {
  FSchedule.AddScheduledGame(0, A, TGameKind::DoubleHeader, B);
  FSchedule.AddScheduledGame(1, A, TGameKind::Day, C);
  FSchedule.AddScheduledGame(2, B, TGameKind::Night, A);
  FSchedule.AddScheduledGame(3, D, TGameKind::Day, B);
  const std::string scheduled = Describe();
  FSchedule.SetGameState(A, 0, 1, TGameStatus::RainOut);
  ASSERT_EQ(GetPostponedGames(FSchedule).size(), 2u);

  const RPostponedGame first = *FindPostponedGame(FSchedule, B, 0);
  EXPECT_THAT(GetMakeUpDates(FSchedule, first),
              ElementsAre(RMakeUpDate{2, TDateKind::Away}, RMakeUpDate{4}, RMakeUpDate{5}));
  ScheduleGame(FSchedule, first, {2, TDateKind::Away});
  EXPECT_EQ(FSchedule.GetTeamGame(B, 3)->Visitors.Number, 4);
  const RPostponedGame second = *FindPostponedGame(FSchedule, B, 0);
  EXPECT_EQ(second.GameOfDay, 2);
  ScheduleGame(FSchedule, second, {5});
  EXPECT_EQ(Describe(), "0:B@A/3 1:C@A/1 2:A@B/3 3:B@D/1 5:B@A/1");
  EXPECT_EQ(FindPostponedGame(FSchedule, A, 0)->MakeUpDay, 5);

  RScheduleWeek week = GetScheduleWeek(FSchedule, A, 5);
  week.DayKind[0] = TDayKind::Doubleheader;
  EXPECT_THAT(SetScheduleWeek(FSchedule, week), ElementsAre(HasSubstr("contains a rescheduled game")));

  FSchedule.DeleteGame(A, 5);
  ASSERT_FALSE(FindPostponedGame(FSchedule, A, 0)->MakeUpDay);
  ScheduleGame(FSchedule, second, {4});
  ResetSeason(FSchedule);
  EXPECT_EQ(Describe(), scheduled);
}

TEST_F(ScheduleChanges, AnOwnerCanPlayAMakeUpGame) {
  FSchedule.AddScheduledGame(0, A, TGameKind::Day, B);
  FSchedule.AddScheduledGame(2, A, TGameKind::Day, C);
  FSchedule.AddScheduledGame(4, A, TGameKind::Day, C);
  FSchedule.SetGameState(A, 0, 1, TGameStatus::RainOut);
  FSchedule.SetGameState(A, 2, 1, TGameStatus::Final);
  FSchedule.SetCurrentDay(1);
  const RPostponedGame game = *FindPostponedGame(FSchedule, A, 0);
  EXPECT_THAT(GetMakeUpDates(FSchedule, game), ElementsAre(RMakeUpDate{1}, RMakeUpDate{3}));
  storage::RSeasonSettings settings = FSchedule.GetSeasonSettings();
  settings.LeaguePlay = true;
  settings.InjuryRules = storage::TInjuryRules::AllInjuries;
  FSchedule.SetSeasonSettings(settings);
  EXPECT_THAT(GetMakeUpDates(FSchedule, game), ElementsAre(RMakeUpDate{3}));

  FSchedule.AddScheduledGame(30, A, TGameKind::Day, C);  // its owner has played weeks ahead
  FSchedule.SetGameState(A, 30, 1, TGameStatus::Final);
  EXPECT_EQ(GetMakeUpDates(FSchedule, game).front(), RMakeUpDate{31});
}

TEST_F(ScheduleChanges, AResetGivesTheGamesBehindAMakeUpGameTheirNumbersBack) {
  FSchedule.AddScheduledGame(0, A, TGameKind::Day, B);
  FSchedule.AddScheduledGame(1, A, TGameKind::Day, B);
  FSchedule.AddScheduledGame(2, A, TGameKind::Day, C);
  FSchedule.SetGameState(A, 0, 1, TGameStatus::RainOut);
  ScheduleGame(FSchedule, *FindPostponedGame(FSchedule, A, 0), {1, TDateKind::AtHome});
  EXPECT_EQ(FSchedule.GetTeamGame(A, 2)->Home.Number, 3);
  ResetSeason(FSchedule);
  EXPECT_EQ(FSchedule.GetTeamGame(A, 2)->Home.Number, 2);
}

TEST_F(ScheduleChanges, AnExportedScheduleComesBackTheSame) {
  FSchedule.AddScheduledGame(0, B, TGameKind::Night, C);
  FSchedule.AddScheduledGame(0, D, TGameKind::Day, A);
  FSchedule.AddScheduledGame(3, C, TGameKind::DoubleHeader, D);
  const std::string games = Describe(), text = MakeCSVSchedule(FSchedule);
  EXPECT_THAT(text, HasSubstr("\r\n12/30/49,1,N,\"Dover, N.H. Reds\",Palm Key,,,L1\r\n"));

  FSchedule.DeleteSeasonFiles();
  FSchedule.SetSeasonSettings({.StartDate = {.Day = 1, .Month = 6, .Year = 2048}});
  FSchedule.AddScheduledGame(0, A, TGameKind::Day, B);
  FSchedule.AddScheduledGame(3, A, TGameKind::Day, D);  // only the visitors are busy
  EXPECT_TRUE(Import(text));
  EXPECT_EQ(Describe(), games);
  EXPECT_EQ(DateText(FSchedule.GetDate(3)), "1/2/2050");
}

TEST_F(ScheduleChanges, ReadsItsOwnFileAgainInTheMiddleOfTheSeason) {
  FSchedule.AddScheduledGame(1, A, TGameKind::Day, B);  // the first day is free
  FSchedule.AddScheduledGame(2, C, TGameKind::Night, D);
  FSchedule.AddScheduledGame(3, B, TGameKind::Day, A);
  FSchedule.AddScheduledGame(4, B, TGameKind::Night, A);
  FSchedule.SetGameState(A, 1, 1, TGameStatus::Final);
  FSchedule.SetGameState(C, 2, 1, TGameStatus::RainOut);
  ScheduleGame(FSchedule, FindPostponedGame(FSchedule, C, 2).value(), {3});
  FSchedule.SetCurrentDay(3);
  const std::string games = Describe(), text = MakeCSVSchedule(FSchedule);
  EXPECT_EQ(std::ranges::count(text, '\n'), 1 + 4);  // the made-up game once

  FSchedule.DeleteGame(B, 3);  // today's game comes back
  EXPECT_TRUE(Import(text));
  EXPECT_EQ(Describe(), games);
  EXPECT_TRUE(FSchedule.GetGameHistory(C, 3, 1)->Notes->IsMakeUpGame());
  EXPECT_EQ(DateText(FSchedule.GetDate(0)), "12/30/2049");
}

TEST_F(ScheduleChanges, ImportsWhatSpreadsheetsWrite) {
  EXPECT_FALSE(
      Import("\xEF\xBB\xBF"
             "Date,Game\n\n"
             "\"4/5/2050\", 1 ,D,palm key,Palm Sharks,,,AL\n"
             "4/5/50,1,D,Elsewhere,Nowhere,,,AL\n"
             "4/4/50,1,D,Palm Key,Palm Sharks,,,AL\n"  // before the first one
             "4/7/50,2,N,Palm Key,Palm Sharks,,,AL"));
  EXPECT_EQ(Describe(), "0:B@A/1 2:B@A/3");
}

TEST_F(ScheduleChanges, ABadFileChangesNothing) {
  FSchedule.AddScheduledGame(3, C, TGameKind::Day, A);
  FSchedule.SetGameState(C, 3, 1, TGameStatus::Final);
  FSchedule.SetCurrentDay(2);
  const std::string good = "Date\n4/1/50,1,D,Elsewhere,Nowhere,,,L1\n4/3/50,1,D,Palm,Palm Key,,,L1\n";
  const std::pair<const char*, const char*> cases[] = {
      {"4/31/50,1,D,Palm,Palm Key,,,L1", "is not a date"},
      {"05.04.50,1,D,Palm,Palm Key,,,L1", "is not a date"},
      {"4/9/50,1,D,Palm", "two teams"},
      {"4/9/50,1,D,Palm,PALM,,,L1", "against itself"},
      {"4/3/50,1,N,Palm,Palm Key,,,L1", "another game"},
      {"4/3/50,2,N,Palm,\"Dover, N.H. Reds\",,,L1", "another game"},
      {"4/2/50,1,D,Palm,Palm Key,,,L1", "before the schedule's current day"},
      {"4/1/53,1,D,Palm,Palm Key,,,L1", "999 days"},
      {"4/4/50,1,D,Palm,Palm Key,,,L1", "Palm Sharks has already played"},
  };
  for (const auto& [line, reason] : cases) {
    EXPECT_THAT([&] { Import(good + line); },
                testing::ThrowsMessage<EScheduleError>(testing::AllOf(HasSubstr("line 4 "), HasSubstr(reason))))
        << line;
    EXPECT_EQ(Describe(), "3:A@C/1");
    EXPECT_EQ(FSchedule.GetSeasonSettings().StartDate.Year, 2049);
  }
  EXPECT_THROW(Import("Date,Game\n"), EScheduleError);
}

}  // namespace season
