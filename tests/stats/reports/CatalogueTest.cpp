#include <algorithm>
#include <gmock/gmock.h>
#include <set>

#include "league/season/results/GameResults.h"
#include "reports/statistics/Catalogue.h"
#include "reports/statistics/PositionText.h"
#include "stats/reports/ReportRows.h"
#include "storage/season/Boxscore.h"
#include "tests/engine/TestGame.h"
#include "tests/midseason/Season.h"
#include "tests/stats/reports/ReportFigures.h"
#include "tests/support/ReportText.h"

namespace stats {
namespace {

using enum TReportKind;
using statistics::TStatId;
using storage::TBBComponent;
using support::GetTables;
using support::RTable;
using testing::ElementsAre;
using testing::HasSubstr;

bool IsNumber(const std::string& text) {
  return text.find_first_of("0123456789") != std::string::npos &&
         text.find_first_not_of("-.0123456789") == std::string::npos;
}

// A rate without attempts counts as 0. Rows without a value come last in either order, and are left out.
std::vector<double> GetNumbers(const RTable& table, std::size_t column, std::size_t rows) {
  while (rows > 0 && table.Rows[rows - 1][column].empty()) --rows;
  std::vector<double> numbers;
  for (std::size_t row = 0; row < rows; ++row)
    numbers.push_back(IsNumber(table.Rows[row][column]) ? std::stod(table.Rows[row][column]) : 0);
  return numbers;
}

bool IsSorted(const std::vector<double>& numbers, bool descending) {
  return descending ? std::ranges::is_sorted(numbers, std::greater()) : std::ranges::is_sorted(numbers);
}

void ExpectNoNonsense(const reports::TReportShell& report) {
  for (const std::string& line : support::GetText(report)) {
    for (const char* word : {"??", "oops", "ERR", "UNKNOWN", "nan|", "inf|"}) {
      ASSERT_THAT(line, testing::Not(HasSubstr(word))) << report.GetTitle();
    }
  }
}

TEST(Catalogue, EveryReportStandsForEveryKindOfComponentAlsoWithoutLeaguesAndWithoutGames) {
  for (const int days : {0, 12}) {
    const midseason::TSeason season(days);
    storage::TOrganization& league = season.GetOrganization();
    const auto expectAll = [](const TBBComponent& component) {
      for (const RReportRequest& request : support::GetAllRequests())
        ExpectNoNonsense(CreateReport(component, request));
    };
    for (const TBBComponent* component : std::vector<TBBComponent*>{
             &league, league.GetConferences()[1].get(), league.GetDivisions()[1].get(), league.GetTeams()[3].get()}) {
      expectAll(*component);
    }
    EXPECT_THAT(GetTables(CreateReport(league, {BattingLeaders}))[0].Headings,
                ElementsAre("Name", "Tm", "Lg", "AVG", "PA"));
    EXPECT_EQ(GetTables(CreateReport(league, {Summary}))[0].Headings.back(), "RRpW");

    for (const auto& team : league.GetTeams()) team->SetParentComponent(league);
    while (!league.GetConferences().empty()) league.RemoveComponent(*league.GetConferences().front());
    ASSERT_EQ(league.GetTeams().size(), 16u);
    expectAll(league);
    EXPECT_THAT(GetTables(CreateReport(league, {BattingLeaders}))[0].Headings, ElementsAre("Name", "Tm", "AVG", "PA"));
    EXPECT_EQ(GetTables(CreateReport(league, {Summary}))[0].Headings.front(), "Team Batting");
    const std::pair<TReportKind, std::size_t> boxes[] = {
        {BattingLeaders, 22}, {PitchingLeaders, 24}, {FieldingLeaders, 16}, {ReliefLeaders, 22}, {StreakLeaders, 38}};
    for (const auto& [kind, count] : boxes) EXPECT_EQ(GetTables(CreateReport(league, {kind})).size(), count);
  }
}

TEST(Catalogue, EveryEntryOfSortBySortsItsReport) {
  const midseason::TSeason season(12);
  storage::TOrganization& league = season.GetOrganization();
  for (const TBBComponent* component :
       std::vector<TBBComponent*>{league.GetConferences()[0].get(), league.GetTeams()[0].get()}) {
    for (RReportRequest request : support::GetAllRequests()) {
      const auto list = GetSortList(request, component->GetKind());
      if (!list) continue;
      for (const statistics::RStatChoice& choice : GetSortChoices(*list)) {
        request.Order = {choice.Id, ToInt(choice.Id) % 2 == 0};
        const RTable table = GetTables(CreateReport(*component, request)).front();
        // The summary's first table has batting columns of the same names as the pitchers', and the others have a table
        // for each row.
        if (request.Kind == Summary || request.Kind == ClubScoring || request.Kind == GameSummaries) continue;
        const auto column = std::ranges::find(table.Headings, GetStatistic(choice.Id).Abbreviation);
        const bool isStreak = GetLeaderBoardStat(choice.Id).Wording == statistics::TWording::LongestShortest;
        if (column == table.Headings.end() || isStreak) continue;
        const auto place = static_cast<std::size_t>(column - table.Headings.begin());
        std::size_t rows = table.Rows.size() - 1;
        // Where 0 is the best, a player without an attempt comes last, too.
        const bool isLowestBest = GetStatistic(choice.Id).Leader == statistics::TLeadingEnd::Lowest;
        while (isLowestBest && rows > 0 && table.Rows[rows - 1][place] == "-") --rows;
        const auto numbers = GetNumbers(table, place, rows);
        EXPECT_TRUE(IsSorted(numbers, request.Order.Descending))
            << GetReportCaption(request.Kind) << ": " << choice.Text;
      }
    }
  }
}

TEST(Catalogue, EachReportOnAComponentHasANameOfItsOwnForFiles) {
  const midseason::TSeason season(3);
  const TBBComponent &league = season.GetOrganization(), &team = *season.GetOrganization().GetTeams()[0];
  std::vector<RReportRequest> requests = support::GetAllRequests();
  for (const bool highest : {true, false}) {
    for (const bool teams : {true, false}) {
      requests.push_back(GetBoardRequest({.Teams = teams, .Highest = highest, .Statistic = TStatId::aidbHR, .Top = 7}));
    }
  }
  std::set<std::string> names;
  for (const RReportRequest& request : requests) {
    const reports::TReportShell report = CreateReport(league, request);
    EXPECT_TRUE(names.insert(report.GetTitle() + report.GetVariant()).second) << report.GetTitle();
  }
  EXPECT_EQ(CreateReport(league, {PlayerFielding, 6}).GetVariant(), "Shortstop");
  EXPECT_EQ(CreateReport(team, {PlayerFielding, 6}).GetVariant(), "") << "it has all positions";
}

TEST(Catalogue, OnlyAnUnusualOrderIsNamed) {
  const midseason::TSeason season(3);
  const TBBComponent &league = season.GetOrganization(), &team = *season.GetOrganization().GetTeams()[0];
  const struct {
    const TBBComponent& Component;
    TReportKind Kind;
    statistics::RSortOrder Order;
    std::string Title;
  } cases[] = {
      {league, ClubPitching, {TStatId::aidpER9, false}, ""},
      {league, ClubPitching, {TStatId::aidpER9, true}, "Teams sorted by Earned Run Average - Descending"},
      {league, Summary, {TStatId::aidbHR, false}, "Leagues sorted by Home Runs - Ascending"},
      {league, ClubScoring, {TStatId::aidIdentity, false}, "Teams sorted by Team Name - Ascending"},
      {league, GameSummaries, {TStatId::aidgsrRuns, true}, "Games sorted by Runs - Descending"},
      {league, ReliefPitching, {TStatId::aidpS, true}, "Pitchers sorted by Saves - Descending"},
      {league, ReliefPitching, {TStatId::aidIdentity, true}, ""},
      {team, PlayerBatting, {}, ""},
      {team, PlayerBatting, {TStatId::aidIdentity, false}, "Players sorted by Player Name - Ascending"},
  };
  for (const auto& c : cases) {
    const RTable table = GetTables(CreateReport(c.Component, {.Kind = c.Kind, .Order = c.Order})).front();
    EXPECT_EQ(table.Above.empty() ? "" : table.Above.back(), c.Title);
  }
}

TEST(Catalogue, GameSummariesEndWithADayAndSortByTheTeamsOwnFigures) {
  const midseason::TSeason season(40);
  const storage::TTeam& team = *season.GetOrganization().GetTeams()[0];
  const std::vector<RTable> all = GetTables(CreateReport(season.GetOrganization(), {GameSummaries}));
  std::size_t games = 0;
  for (int day = 39; games < 200; --day) games += season.GetOrganization().GetSchedule().GetGames(day).size();
  EXPECT_EQ(all.size(), games);
  EXPECT_THAT(all[0].Above, ElementsAre("Last " + std::to_string(games) + " Games Played"));

  std::vector<double> runs;
  for (const RTable& game :
       GetTables(CreateReport(team, {.Kind = GameSummaries, .Order = {TStatId::aidgsrRuns, false}}))) {
    runs.push_back(std::stod(game.GetRow(game.GetRow(0)["Team"] == team.GetFullName() ? 0 : 1)["R"]));
  }
  EXPECT_EQ(std::ssize(runs), team.GetGamesPlayed());
  EXPECT_TRUE(IsSorted(runs, false));
}

TEST(Catalogue, ADoubleheadersSecondGameComesFirstAndTimesSortByTheirLength) {
  midseason::TSeason season(0);
  season.PlayOn();
  storage::TOrganization& league = season.GetOrganization();
  storage::TSchedule& schedule = league.GetSchedule();
  const storage::TBoxscore boxscore = season.GetGame().CreateBoxscore();
  const storage::TTeam& team = *league.FindTeam(boxscore.Home.Key.Team);
  schedule.SetGameKind(team.GetId(), 0, storage::TGameKind::DoubleHeader);
  platform::TRandom random(1);
  engine::TTestNotices notices;
  storage::RGameResult result = season.GetGame().GetGameResult();
  result.Kind = static_cast<std::uint8_t>(storage::TGameKind::DoubleHeader);
  result.EndDate = result.StartDate;
  result.StartTime = {};
  for (result.Number = 1; result.Number <= 2; ++result.Number) {
    result.EndTime = result.Number == 1 ? storage::RTime{.Minute = 12} : storage::RTime{.Minute = 9};
    season::TGameResults(schedule, season::UsualCutoffs, random, notices)
        .FinishGame(team.GetId(), 0, result.Number, result, boxscore);
  }

  const std::vector<RTable> games = GetTables(CreateReport(team, {GameSummaries}));
  ASSERT_EQ(games.size(), 2u) << testing::PrintToString(notices.Texts);
  EXPECT_THAT(games[0].GetRow(0)["Date"], testing::EndsWith("(2)"));
  EXPECT_EQ(games[0].GetRow(1)["No."], "2");
  EXPECT_EQ(games[1].GetRow(1)["No."], "1");
  EXPECT_EQ(GetTables(CreateReport(team, {ClubBatting}))[0].GetRow(0)["G"], "2");
  const RReportRequest longest = {.Kind = GameSummaries, .Order = {TStatId::aidgsrElapsedTime, true}};
  EXPECT_EQ(GetTables(CreateReport(team, longest))[0].GetRow(1)["Date"], "12:00m");
}

TEST(Catalogue, ALeaderWhoIsSentToTheFarmQualifiesByTheGamesOfHisClub) {
  const midseason::TSeason season(12);
  storage::TOrganization& league = season.GetOrganization();
  const auto getLeader = [&] { return GetTables(CreateReport(league, {BattingLeaders}))[0].GetRow(0)["Name"]; };
  const std::string name = getLeader();
  const auto& players = league.GetDataDisk().GetPlayers();
  const storage::TPlayerId leader = (*std::ranges::find(players, name, [](const auto& player) {
                                      return player->GetName(storage::TNameFormat::LastFirst);
                                    }))->GetId();
  storage::TTeam& club = *league.GetTeamsOfPlayer(leader).front();
  club.RemovePlayer(leader);
  EXPECT_NE(getLeader(), name) << "without a team he has no games to be measured by";
  ASSERT_TRUE(club.HasFarm() && club.GetPartner()->AddPlayer(leader));
  EXPECT_EQ(getLeader(), name);
}

// Of all who qualify, worked out without ranking them.
std::vector<double> GetValues(const TBBComponent& component, const RLeaderBoard& board) {
  using TKind = RRowSource::TKind;
  constexpr TKind kinds[] = {TKind::Batting,  TKind::Batting,  TKind::Pitching,  TKind::Pitching,
                             TKind::Pitching, TKind::Fielding, TKind::Everything};
  const RRowSource source = {kinds[static_cast<int>(board.Category)],
                             board.Category == TBoardCategory::Fielding ? board.Position : 0};
  const TRowGatherer gatherer(component);
  std::vector<double> values;
  const auto add = [&](const statistics::TReportEntityStatistical& row) {
    const statistics::RNumber number = row.GetNumber({statistics::TStatSource::sdsQD, board.Statistic});
    if (number.HasValue()) values.push_back(number.Value);
  };
  for (const auto& team : board.Teams ? gatherer.GatherTeams(source) : TTeamRows()) add(*team);
  for (const auto& player : board.Teams ? TPlayerRows() : gatherer.GatherPlayers(source)) {
    if (player->IsQualified(board.Statistic)) add(*player);
  }
  return values;
}

void ExpectBoard(const TBBComponent& component, const RLeaderBoard& board, const std::string& name) {
  const reports::TReportShell report = CreateReport(component, GetBoardRequest(board));
  ExpectNoNonsense(report);
  const RTable table = GetTables(report).front();
  const std::vector<double> shown = GetNumbers(table, table.Headings.size() - 2, table.Rows.size());
  EXPECT_TRUE(IsSorted(shown, board.Highest)) << name;
  EXPECT_THAT(table.Above.back(), testing::MatchesRegex(board.Highest ? "(most|highest|best|longest) .*"
                                                                      : "(fewest|least|lowest|worst|shortest) .*"));
  if (board.Statistic > TStatId::aidtsrLongQS) return;
  const std::vector<double> values = GetValues(component, board);
  ASSERT_EQ(shown.size(), values.size()) << name;
  ASSERT_FALSE(values.empty()) << name << " at " << board.Position << (board.Teams ? " of teams" : "");
  EXPECT_NEAR(shown.front(), board.Highest ? std::ranges::max(values) : std::ranges::min(values), 0.501) << name;
}

TEST(Catalogue, EveryLeaderBoardBeginsWithTheExtremeAndIsSortedAsWorded) {
  const midseason::TSeason season(30);
  const TBBComponent& league = *season.GetOrganization().GetConferences()[0];
  for (const bool teams : {false, true}) {
    for (int category = 0; category <= static_cast<int>(teams ? TBoardCategory::Team : TBoardCategory::Fielding);
         ++category) {
      for (const int position : {1, 2, 3, 4, 5, 6, 7, 8, 9, statistics::Outfield}) {
        RLeaderBoard board{
            .Teams = teams, .Category = static_cast<TBoardCategory>(category), .Position = position, .Top = 1000};
        if (position > 1 && board.Category != TBoardCategory::Fielding) break;
        for (const statistics::RStatChoice& choice : GetBoardChoices(board)) {
          board.Statistic = choice.Id;
          for (const bool highest : {true, false}) {
            board.Highest = highest;
            ExpectBoard(league, board, choice.Text);
          }
        }
      }
    }
  }
}

TEST(Catalogue, ListsOfferWhatSuitsTheirRows) {
  const auto has = [](const std::vector<statistics::RStatChoice>& choices, TStatId id) {
    return std::ranges::count(choices, id, &statistics::RStatChoice::Id) == 1;
  };
  using statistics::TSortListKind;
  EXPECT_EQ(statistics::GetSortChoices({TSortListKind::Injuries}).size(), 10u);
  EXPECT_TRUE(has(statistics::GetSortChoices({TSortListKind::Fielding, true}), TStatId::aidfDP));
  EXPECT_TRUE(has(statistics::GetSortChoices({TSortListKind::Fielding, false}), TStatId::aidtsrDP));
  EXPECT_TRUE(has(statistics::GetSortChoices({TSortListKind::Summary}), TStatId::aidtsrDP));
  EXPECT_FALSE(has(statistics::GetSortChoices({TSortListKind::Relief, true}), TStatId::aidpCG));
  EXPECT_FALSE(has(statistics::GetSortChoices({TSortListKind::Relief, true}), TStatId::aidspG));
  // Chances per game say nothing of pitchers, catchers and first basemen, nor of a whole club.
  for (const bool beyondFirstBase : {false, true}) {
    const statistics::RSortList players = {TSortListKind::Fielding, true, false, beyondFirstBase};
    EXPECT_EQ(has(statistics::GetSortChoices(players), TStatId::aidfSCG), beyondFirstBase);
  }
  EXPECT_FALSE(has(statistics::GetSortChoices({TSortListKind::Fielding, false, false, true}), TStatId::aidfSCG));
  EXPECT_TRUE(has(GetBoardChoices({.Category = TBoardCategory::ReliefPitching}), TStatId::aidpS));
  EXPECT_TRUE(has(GetBoardChoices({.Category = TBoardCategory::Fielding, .Position = 2}), TStatId::aidfPB));
  EXPECT_FALSE(has(GetBoardChoices({.Category = TBoardCategory::Fielding, .Position = 1}), TStatId::aidfPB));
}

}  // namespace
}  // namespace stats
