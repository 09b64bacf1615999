#include "league/reports/StarterReports.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "league/reports/ScheduleGameEntity.h"
#include "league/season/setup/GameSetup.h"
#include "reports/statistics/entities/ReportEntitySpecialGame.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/OrgStats.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TStatId;
using storage::TPlayer;
using storage::TSchedule;
using storage::TSide;
using storage::TTeam;

namespace {

using TStart = statistics::tSpecialGameSummaryStatsEntity;

// A team in a coming game.
struct RComingSide {
  const TTeam *Team, *Opponent;
  const TPlayer* Starter;  // none is announced
};
using TComingGame = std::array<RComingSide, 2>;  // the visitors, the home team

std::optional<TComingGame> FindComingGame(const TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                                          const storage::TRules& rules) {
  const storage::TOrganization& organization = schedule.GetOrganization();
  const auto setup = season::GetGameSetup(schedule, team, day, gameOfDay, rules);
  if (!setup) return std::nullopt;
  const TTeam *visitors = organization.FindTeam(setup->Visitors.Team), *home = organization.FindTeam(setup->Home.Team);
  if (!visitors || !home) return std::nullopt;
  return TComingGame{{{visitors, home, setup->Visitors.FindStarter(organization)},
                      {home, visitors, setup->Home.FindStarter(organization)}}};
}

// The result of a game that went five innings or more and counts in the statistics; else none.
const storage::RGameResult* GetCountedResult(const storage::TGame& game, int gameOfDay) {
  const storage::TGameStatus state = game.GetGameState(gameOfDay);
  if (!IsRegulation(state) && state != storage::TGameStatus::Tie) return nullptr;
  const storage::TGameHistory& history = *game.GetGameHistory(gameOfDay);
  return history.Applied && history.Result ? &*history.Result : nullptr;
}

// The pitcher's starts up to that day, the newest first.
std::vector<TStart> GetStarts(const TSchedule& schedule, const TPlayer& pitcher, int lastDay) {
  const auto getTeam = [&](const storage::TGame::RSide& side) {
    return TStart::RTeam{schedule.GetOrganization().FindTeam(side.Team), side.Number};
  };
  std::vector<TStart> starts;
  for (int day = lastDay; day >= 0; --day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      for (const int gameOfDay : {2, 1}) {
        const storage::RGameResult* result = GetCountedResult(*game, gameOfDay);
        for (const TSide side : {TSide::Visitors, TSide::Home}) {
          if (!result || result->Of(side).Starter != pitcher.GetId()) continue;
          const TStart::RTeam home = getTeam(game->Home), visitors = getTeam(game->Visitors);
          if (!home.Component || !visitors.Component) continue;
          starts.emplace_back(*result, side, schedule.GetDate(day), visitors, home);
        }
      }
    }
  }
  return starts;
}

bool IsAgainst(const TStart& start, const TTeam* opponent) {
  return start.GetTeam(Other(start.GetSide())).Component == opponent;
}

storage::TOrgPlayerStats GetPitchersSeason(const RComingSide& side) {
  return {side.Starter->GetId(),
          side.Team->GetOrganization(),
          {.Pitching = storage::TPitchingRole::All, .SeparateRelief = true}};
}

TEntyMajorLine MakeSeasonsTable(const TComingGame& game) {
  TEntyMajorLine table;
  table.AddColumn({.Id = colTeamCity}, {.Text = "TEAM", .TextColor = Ink});
  table.AddColumn({.Id = aidIdentity}, {.Text = "Starting Pitcher", .TextColor = Ink});
  for (const TStatId id : {aidaThrows, aidpER9, aidpIP, aidpW, aidpL, aidspG, aidpCG, aidpH9, aidpHR, aidpSO, aidpBB}) {
    table.AddColumn({.Id = id}, {.HAlign = THAlign::Right});
  }
  table.AddRow(statistics::TTitleEntity(false),
               {.TextColor = Chalk, .BackColor = Red, .SpacingFactor = 1.25, .Override = true});
  for (const RComingSide& side : game) {
    if (!side.Starter) continue;
    const statistics::TReportEntityStatsPlayer row(
        {.Player = side.Starter,
         .Component = side.Team,
         .LeagueStats = std::make_shared<storage::TOrgPlayerStats>(GetPitchersSeason(side))},
        {.Source = statistics::TStatSource::sdsQD}, statistics::TRowName::FirstLast);
    table.AddRow(row, {.TextColor = Red});
  }
  return table;
}

// Starts against the coming opponent stand out.
TEntyMajorLine MakeStartsTable(const std::vector<TStart>& starts, const TTeam* opponent) {
  TEntyMajorLine table;
  const auto addColumn = [&](TStatId id, THAlign align, std::string heading = "") {
    constexpr int width = reports::WidthByPlace;
    table.AddColumn({.Id = id}, {.Text = std::move(heading), .HAlign = align, .Width = width});
  };
  for (const TStatId id : {aidgsrScheduleData, aidgsrOpponent}) addColumn(id, THAlign::Left);
  addColumn(aidgsrWLPitcher, THAlign::Right, "Dec");
  for (const TStatId id : {aidgsrStartIP, aidgsrStarterHits, aidgsrStarterRuns, aidgsrStarterEarnedRuns,
                           aidgsrStarterSO, aidgsrStarterBB, aidgsrGameScore, aidgsrInning}) {
    addColumn(id, THAlign::Right);
  }
  addColumn(aidgsrOpponentRuns, THAlign::Right, "OppR");
  addColumn(aidgsrRuns, THAlign::Right);
  for (const TStatId id : {colBlank, aidIdentity}) addColumn(id, THAlign::Left, " ");
  table.AddHeadings(1.25);
  for (const TStart& start : starts) {
    const bool standsOut = IsAgainst(start, opponent);
    table.AddRow(start, {.TextColor = standsOut ? Blue : Red, .Override = standsOut});
  }
  return table;
}

void AddStart(RStartsSummary& summary, const TStart& start) {
  const storage::RGameResult& result = start.GetResult();
  const storage::RGameResult::RSideResult& line = result.Of(start.GetSide());
  summary.Outs += line.Outs;
  summary.EarnedRuns += line.EarnedRuns;
  summary.Wins += line.Starter == result.WinningPitcher;
  summary.Losses += line.Starter == result.LosingPitcher;
}

class TDayStartersBuilder {
public:
  TDayStartersBuilder(TReportShell& report, const TSchedule& schedule, int day, const storage::TRules& rules)
      : FReport(report), FSchedule(schedule), FDay(day), FRules(rules) {}

  // Adds the games in the parks of the league's teams; without a league, of the teams that are in none.
  void AddLeague(const storage::TConference* league) {
    using enum storage::TGameControl;
    FHasHeadings = FHasVersusHeadings = false;
    const auto unplayed = {storage::TGameStatus::Ready, storage::TGameStatus::NotReady};
    for (const auto& listed : FSchedule.CreateGameList(FDay, unplayed, {None, Manual, Automatic})) {
      const auto game = FindComingGame(FSchedule, listed.HomeTeam, FDay, listed.GameOfDay, FRules);
      if (game && game->back().Team->GetConference() == league) AddGame(*game, listed);
    }
    if (!FHasHeadings) FReport.Add(MakeLine("No unplayed scheduled games", Ink));
  }

private:
  struct RStarter : tScheduleGameStatsEntity::RStarter {
    bool HasMetOpponent = false;
  };

  RStarter GetStarter(const RComingSide& side) const {
    using enum storage::TPitchingCount;
    constexpr int recentStarts = 3;
    RStarter starter{{.Player = side.Starter}};
    const auto season = side.Starter ? GetPitchersSeason(side).Pitching : std::nullopt;
    if (!season) return starter;
    starter.StarterStats = {(*season)[OutsPitched], (*season)[EarnedRuns], (*season)[Wins], (*season)[Losses]};
    int counted = 0;
    for (const TStart& start : GetStarts(FSchedule, *side.Starter, FDay)) {
      if (counted++ < std::min(recentStarts, (*season)[GamesStarted])) AddStart(starter.Recent, start);
      if (!IsAgainst(start, side.Opponent) || start.GetTeam(start.GetSide()).Component != side.Team) continue;
      AddStart(starter.Versus, start);
      starter.HasMetOpponent = true;
    }
    return starter;
  }

  void AddGame(const TComingGame& game, const storage::TGameListElement& listed) {
    const RStarter visitors = GetStarter(game.front()), home = GetStarter(game.back());
    const bool isRegular = FSchedule.GetSeasonSettings().SeasonSegment == storage::TSeasonSegment::RegularSeason;
    TEntyMajorLine table = BeginTable(isRegular && (visitors.HasMetOpponent || home.HasMetOpponent));
    tScheduleGameStatsEntity::RGame row{.Visitors = game.front().Team,
                                        .Home = game.back().Team,
                                        .Date = listed.Date,
                                        .Kind = listed.Kind,
                                        .GameOfDay = listed.GameOfDay,
                                        .TypeOnHomeRowOnly = true};
    table.AddRow(tScheduleGameStatsEntity(row, visitors), {.TextColor = Red});
    row.HomeRow = true;
    table.AddRow(tScheduleGameStatsEntity(row, home), {.TextColor = Red});
    FReport.AddGap(0.5);
    FReport.Add(std::move(table));
  }

  // A column is named only above the league's first game that has it.
  TEntyMajorLine BeginTable(bool withVersus) {
    const bool namesAll = !std::exchange(FHasHeadings, true);
    const bool namesVersus = withVersus && !std::exchange(FHasVersusHeadings, true);
    TEntyMajorLine table;
    const auto addColumn = [&](TStatId id, const char* heading, bool isNamed) {
      const int place = static_cast<int>(table.GetColumns().size());
      const bool isOfGame = id == aidgsrOpponent || id == aidgsrGameType;
      table.AddColumn({.Id = id}, {.Text = isNamed ? heading : " ",
                                   .HAlign = isOfGame || id == aidgsrStartPitcher ? THAlign::Left : THAlign::Right,
                                   .TextColor = isOfGame ? Ink : Red,
                                   .Width = -1 - place});
    };
    const auto addSummary = [&](const char* heading, std::array<TStatId, 3> ids, bool isNamed) {
      addColumn(ids[0], heading, isNamed);
      addColumn(ids[1], "IP", isNamed);
      addColumn(ids[2], "ERA", isNamed);
    };
    for (const TStatId id : {aidgsrOpponent, aidgsrGameType}) addColumn(id, " ", namesAll);
    addColumn(aidgsrStartPitcher, "Starters", namesAll);
    addSummary("W - L", {aidpWiLo, aidpIP, aidpER9}, namesAll);
    addSummary("Last 3 W-L", {aidspWiLo, aidspOP, aidspER}, namesAll);
    if (withVersus) addSummary("Vs Opp W-L", {aidrpWiLo, aidrpOP, aidrpER}, namesVersus);
    if (namesAll || namesVersus) table.AddHeadings();
    return table;
  }

  TReportShell& FReport;
  const TSchedule& FSchedule;
  const int FDay;
  const storage::TRules& FRules;
  bool FHasHeadings = false, FHasVersusHeadings = false;
};

}  // namespace

tStartingPitcherReport::tStartingPitcherReport(const TSchedule& schedule, storage::TComponentId team, int day,
                                               int gameOfDay, const storage::TRules& rules)
    : TReportShell("Pitcher - Starting Game Summaries") {
  const auto game = FindComingGame(schedule, team, day, gameOfDay, rules);
  if (!game) {
    Add(MakeLine("The game is no longer in the schedule.", Ink));
    return;
  }
  SetTitle("Starting Pitchers for " + game->front().Team->GetCity() + " at " + game->back().Team->GetCity() + " on " +
           LongDateText(schedule.GetDate(day), false));
  Add(MakeSeasonsTable(*game));
  for (const RComingSide& side : *game) {
    AddGap();
    if (!side.Starter) {
      Add(MakeLine(side.Team->GetFullName() + ": Not Announced", Ink));
      continue;
    }
    const std::string name = side.Starter->GetName(storage::TNameFormat::FirstLast);
    TTitleLine heading = MakeBanner(name, Red);
    heading.PageBreak = TPageBreak::Group;
    Add(std::move(heading));
    const std::vector<TStart> starts = GetStarts(schedule, *side.Starter, schedule.GetSeasonLength());
    starts.empty() ? Add(MakeLine("0 games started for " + name, Red)) : Add(MakeStartsTable(starts, side.Opponent));
  }
}

tAllStartersReport::tAllStartersReport(const TSchedule& schedule, int day, const storage::TRules& rules)
    : TReportShell("Starting Pitchers") {
  Add(MakeBanner(GetWeekdayAndDay(schedule.GetDate(day)) + " Scheduled Games and Pitchers", Red));
  TDayStartersBuilder builder(*this, schedule, day, rules);
  const auto& leagues = schedule.GetOrganization().GetConferences();
  if (leagues.empty()) builder.AddLeague(nullptr);
  for (const auto& league : leagues) {
    AddGap();
    TTitleLine heading = MakeBanner(league->GetName(), Blue);
    heading.PageBreak = TPageBreak::Group;
    Add(std::move(heading));
    builder.AddLeague(league.get());
  }
  AddGap();
}

}  // namespace reports
