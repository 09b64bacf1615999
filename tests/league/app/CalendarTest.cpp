#include <gmock/gmock.h>

#include "tests/league/app/LeagueWindow.h"

namespace league {
namespace {

using storage::TGameKind;
using storage::TGameStatus;

// Two teams, "HOM" and "VIS", whose twelfth game is on day 11.
class CalendarCell : public testing::Test {
protected:
  CalendarCell() {
    support::FillWithLeague(FDisk, 2, 9);
    storage::TOrganization& league = *FDisk.GetOrganizations().front();
    league.GetTeams()[0]->SetNames("", "", "HOM");
    league.GetTeams()[1]->SetNames("", "", "VIS");
    Home = league.GetTeams()[0]->GetId();
    Visitors = league.GetTeams()[1]->GetId();
    Schedule = &league.GetSchedule();
    for (const auto& team : league.GetTeams()) {
      Schedule->EditTeamSchedule(team->GetId()).Rotation = {team->GetLineups().front()};
    }
    FDisk.EditPlayer(storage::TPlayerId{1})->SetRecord({.LastName = "Lefty", .Throws = storage::THand::Left});
    for (int day = 0; day < Day; ++day) Schedule->AddScheduledGame(day, Home, TGameKind::Day, Visitors);
  }

  storage::TGame& Add(TGameKind kind) {
    Schedule->DeleteGame(Home, Day);
    return *Schedule->AddScheduledGame(Day, Home, kind, Visitors);
  }

  static void Play(storage::TGame& game, int gameOfDay, TGameStatus state, std::uint8_t inning = 9) {
    game.SetGameState(gameOfDay, state);
    game.EditGameHistory(gameOfDay).Result = {.Status = state, .Inning = inning, .Visitors = {2}, .Home = {5}};
  }

  std::string Describe(storage::TComponentId team, bool hasBoxscore = false, std::uint32_t marked = ~0u) {
    const RCalendarCell cell =
        MakeCalendarCell(*Schedule, team, Day, {true, marked, [=](const std::string&) { return hasBoxscore; }});
    std::string text = cell.Text + "|" + cell.Label;
    for (const std::string& starters : cell.Starters) text += "|" + starters;
    for (const RScoreBox& score : cell.Scores) {
      text += "|" + score.Visitors + std::to_string(score.VisitorsRuns) + "-" + score.Home +
              std::to_string(score.HomeRuns) + " " + score.Status;
    }
    return text;
  }

  static constexpr int Day = 11;
  storage::TComponentId Home, Visitors;
  storage::TSchedule* Schedule;

private:
  support::TTestHome FHome;
  storage::TDataDisk FDisk{platform::GetDataFolder(), "TEST"};
};

TEST_F(CalendarCell, ShowsEachTeamItsOwnSideOfAGameToCome) {
  storage::TGame& game = Add(TGameKind::Night);
  game.Rules[0].emplace();
  game.Home.Managers[0].emplace();
  EXPECT_EQ(Describe(Home), "VIS (N)|12(r,l)|Player 1(R) v Lefty(L)");
  EXPECT_EQ(Describe(Visitors), "at HOM (N)|12|Lefty(L) v Player 1(R)");
}

TEST_F(CalendarCell, FollowsADoubleheaderFromGameToGame) {
  storage::TGame& game = Add(TGameKind::DoubleHeader);
  EXPECT_THAT(Describe(Home), testing::StartsWith("VIS (2)|12,13|"));
  Play(game, 1, TGameStatus::InProgress, 3);
  EXPECT_EQ(Describe(Home), "||VIS2-HOM5 3");
  EXPECT_EQ(Describe(Visitors), "|");
  Play(game, 1, TGameStatus::Final, 11);
  EXPECT_EQ(Describe(Visitors), "at HOM (2)||VIS2-HOM5 F(11)");
  Play(game, 2, TGameStatus::Called, 6);
  game.EditGameHistory(1).Applied = true;
  EXPECT_EQ(Describe(Visitors, true), "|12(b,s),13(b,?)|VIS2-HOM5 F(11)|2-5 Rain(6)");
}

TEST_F(CalendarCell, FlagsWhatElseIsKnownOfAGame) {
  constexpr std::uint32_t Shutout = 1 << 4, Cycle = 1 << 15, TriplePlay = 1 << 29;
  storage::TGame& game = Add(TGameKind::Day);
  Play(game, 1, TGameStatus::Final);
  game.EditGameHistory(1).Applied = true;
  game.EditGameHistory(1).Notes = {~20, Shutout | Cycle, TriplePlay, true, 2};
  EXPECT_EQ(Describe(Home, true), "|12(b,c*2,r,Hbp,Vf,s)|VIS2-HOM5 F");
  EXPECT_EQ(Describe(Home, false, Shutout), "|12(c*2,r,Hp,s)|VIS2-HOM5 F");
  Play(game, 1, TGameStatus::RainOut, 2);
  EXPECT_EQ(Describe(Home), "|12(r,ng)|VIS2-HOM5 Rain Out");
}

TEST_F(LeagueWindow, KeysAndButtonsGoThroughTheSeason) {
  Open();
  storage::RSeasonSettings settings = GetSchedule().GetSeasonSettings();
  settings.StartDate = {20, 3, 2026};
  GetSchedule().SetSeasonSettings(settings);
  const int lastPage = GetSchedule().GetSeasonLength() - 7;
  const struct {
    const char* Do;  // a key or a button
    int FirstDay, FocusRow, FocusDay;
  } steps[] = {{"Left", 0, 0, 0},    {"Up", 0, 0, 0},           {"Day<", 0, 0, 0},
               {">Month", 12, 0, 0}, {"Shift+Right", 42, 0, 0}, {">Day", 43, 0, 0},
               {"Month<", 42, 0, 0}, {"Shift+Left", 12, 0, 0},  {"Ctrl+Right", 19, 0, 0},
               {"Right", 1, 0, 1},   {">End", lastPage, 0, 1},  {">Page", lastPage + 7, 0, 1},
               {"Down", 1, 1, 1},    {"Ctrl+Home", 0, 1, 1}};
  for (const auto& step : steps) {
    if (QString(step.Do).contains('<') || QString(step.Do).contains('>')) {
      FindButton(*Window, step.Do).click();
    } else {
      QTest::keySequence(&GetView(), QKeySequence(step.Do));
    }
    const TCalendar& calendar = GetCalendar();
    EXPECT_EQ(std::tuple(calendar.GetFirstDay(), calendar.GetFocusRow(), calendar.GetFocusDay()),
              std::tuple(step.FirstDay, step.FocusRow, step.FocusDay))
        << step.Do;
  }
}

TEST_F(LeagueWindow, AClickFindsItsCellInScrolledRows) {
  Open();
  Run(TCommand::ShowDetail);
  GetView().MoveFocus(99, 9);
  ASSERT_TRUE(GetView().IsFocusVisible());
  const QRect last = GetView().GetFocusRect().translated(-GetView().mapToGlobal(QPoint()));
  QTest::mouseClick(&GetView(), Qt::LeftButton, {}, last.center() - QPoint(last.width(), last.height()));
  EXPECT_EQ(std::pair(GetCalendar().GetFocusRow(), GetCalendar().GetFocusDay()), std::pair(14, 8));
  // The menu of the right button acts on what it was opened on.
  QTest::mouseClick(&GetView(), Qt::RightButton, {}, last.center());
  EXPECT_EQ(std::pair(GetCalendar().GetFocusRow(), GetCalendar().GetFocusDay()), std::pair(15, 9));
  QTest::mouseClick(&GetView(), Qt::RightButton, {}, {5, last.center().y() - last.height()});
  EXPECT_EQ(std::pair(GetCalendar().GetFocusRow(), GetCalendar().GetFocusDay()), std::pair(14, 9));

  using TPart = TCalendarView::RHit::TPart;
  EXPECT_EQ(GetView().HitTest({5, last.top()}).Part, TPart::Team);
  EXPECT_EQ(GetView().HitTest({last.left(), last.top() - 3 * last.height() - 5}).Part, TPart::Nothing);  // a heading
  QTest::keyClick(&GetView(), Qt::Key_Home);
  EXPECT_FALSE(GetView().IsFocusVisible());
}

}  // namespace
}  // namespace league
