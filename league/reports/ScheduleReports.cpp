#include "league/reports/ScheduleReports.h"

#include "league/reports/ScheduleGameEntity.h"
#include "league/season/schedules/ScheduleLimits.h"
#include "reports/ComponentReports.h"
#include "reports/statistics/entities/ReportEntityStandings.h"
#include "storage/teams/Organization.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TStatId;
using storage::TBBComponent;
using storage::TTeam;

namespace {

constexpr char NoGamesScheduled[] = "No games scheduled";

// The columns at one place are equally wide on all days.
TEntyMajorLine BeginGamesTable(std::initializer_list<TStatId> columns) {
  TEntyMajorLine table;
  for (const TStatId id : columns) {
    table.AddColumn({.Id = id}, {.TextColor = id == aidgsrScheduleData ? Red : Ink, .Width = reports::WidthByPlace});
  }
  return table;
}

void AddGameRows(TEntyMajorLine& table, const storage::TSchedule& schedule, const storage::TGame& game, int day,
                 bool namesHomeTeam) {
  const TTeam* visitors = schedule.GetOrganization().FindTeam(game.Visitors.Team);
  const TTeam* home = schedule.GetOrganization().FindTeam(game.Home.Team);
  if (!visitors || !home) return;
  for (int gameOfDay = 1; gameOfDay <= season::CountGames(game.Kind); ++gameOfDay) {
    table.AddRow(tScheduleGameStatsEntity({visitors, home, schedule.GetDate(day), game.Kind, gameOfDay, namesHomeTeam}),
                 {.TextColor = Ink});
  }
}

std::vector<const TTeam*> GetTeamsByLeague(const storage::TOrganization& organization) {
  std::vector<const TTeam*> teams;
  const auto addTeamsOf = [&](const storage::TConference* league) {
    for (const auto& team : organization.GetTeams()) {
      if (team->GetConference() == league) teams.push_back(team.get());
    }
  };
  for (const auto& league : organization.GetConferences()) addTeamsOf(league.get());
  addTeamsOf(nullptr);
  return teams;
}

TEntyMajorLine MakeSummaryTable(const storage::TSchedule& schedule, statistics::TOrganizationStandings::TRows rows,
                                const TBBComponent* league) {
  std::erase_if(rows, [&](const statistics::TStanding* row) {
    return league && row->Component != league && !league->Contains(*row->Component);
  });
  TEntyMajorLine table;
  const auto addFigures = [&](const statistics::TStatDef& def, std::string heading, TColor color) {
    table.AddColumn(def, {.Text = std::move(heading),
                          .HAlign = THAlign::Right,
                          .TextColor = color,
                          .Width = reports::WidthByPlace,
                          .Suppress = true});
  };
  table.AddColumn({.Id = aidIdentity}, {.Text = " ", .TextColor = Ink, .Width = reports::WidthByPlace});
  addFigures({.Id = aidstnTotalHA}, "", Red);
  for (const statistics::TStanding* row : rows) {
    const TTeam* team = row->Team();
    if (team) addFigures({.Id = aidstnVsTeamNumberHA, .Param = ToInt(team->GetId())}, team->GetAbbreviation(), Blue);
  }
  table.AddHeadings(1.5);
  for (const statistics::TStanding* row : rows) {
    table.AddRow(statistics::TReportEntityStandings(*row, {{schedule, schedule.GetCurrentDay()}}),
                 GetStandingsFormat(*row->Component));
  }
  return table;
}

}  // namespace

tDayByDayReport::tDayByDayReport(const storage::TSchedule& schedule, const TTeam* club, int beginDay, int endDay)
    : TReportShell((club ? club->GetFullName() : schedule.GetOrganization().GetName()) + " Day-By-Day Schedule") {
  if (club) {
    AddClub(schedule, *club, beginDay, endDay);
    return;
  }
  const std::vector<const TTeam*> teams = GetTeamsByLeague(schedule.GetOrganization());
  for (int day = beginDay; day <= endDay; ++day) AddDay(schedule, teams, day);
}

void tDayByDayReport::AddDay(const storage::TSchedule& schedule, const std::vector<const TTeam*>& teams, int day) {
  TTitleLine heading = MakeLine(GetWeekdayAndDay(schedule.GetDate(day)), Red, GetLines().empty() ? 1 : 1.5);
  heading.Cell.IsBold = true;
  heading.Cell.VAlign = TVAlign::Bottom;
  heading.PageBreak = TPageBreak::Group;
  Add(std::move(heading));
  TEntyMajorLine table = BeginGamesTable({aidgsrOpponent, aidIdentity, aidgsrGameType});
  for (const TTeam* team : teams) {
    const storage::TGame* game = schedule.GetTeamGame(team->GetId(), day);
    if (game && !game->IsAway(team->GetId())) AddGameRows(table, schedule, *game, day, false);
  }
  table.GetRows().empty() ? Add(MakeLine(NoGamesScheduled, Ink)) : Add(std::move(table));
}

void tDayByDayReport::AddClub(const storage::TSchedule& schedule, const TTeam& club, int beginDay, int endDay) {
  TEntyMajorLine table = BeginGamesTable({aidgsrScheduleData, aidgsrOpponent, aidgsrGameType});
  for (int day = beginDay; day <= endDay; ++day) {
    const storage::TGame* game = schedule.GetTeamGame(club.GetId(), day);
    if (game) AddGameRows(table, schedule, *game, day, game->IsAway(club.GetId()));
  }
  table.GetRows().empty() ? Add(MakeLine(NoGamesScheduled, Ink)) : Add(std::move(table));
}

tScheduleSummaryReport::tScheduleSummaryReport(const storage::TOrganization& organization)
    : TReportShell(GetCaption(organization) + " - Schedule Summary") {
  const storage::TSchedule& schedule = organization.GetSchedule();
  const statistics::TOrganizationStandings standings(organization);
  Add(MakeBanner("Scheduled Games : Home - Away", Blue));
  if (schedule.GetSeasonSettings().InterLeague || organization.GetConferences().size() < 2) {
    Add(MakeSummaryTable(schedule, standings.ByGamesBehind(), nullptr));
    return;
  }
  for (const auto& league : organization.GetConferences()) {
    TEntyMajorLine table = MakeSummaryTable(schedule, standings.ByGamesBehind(), league.get());
    if (league != organization.GetConferences().front()) {
      AddGap(0.25);
      table.PageBreak = TPageBreak::Group;
    }
    Add(std::move(table));
  }
}

}  // namespace reports
