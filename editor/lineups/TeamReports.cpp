#include "editor/lineups/TeamReports.h"

#include <algorithm>

#include "editor/lineups/LineupEntities.h"
#include "platform/Text.h"
#include "reports/statistics/ReportAttrSort.h"
#include "reports/statistics/entities/Standings.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"

namespace lineups {

namespace {

using enum statistics::TStatId;
using reports::TColor;
using reports::TEntyMajorLine;
using reports::TReportShell;
using statistics::TReportAttrSort;
using statistics::TStatSource;

struct RReportColumn {
  RReportColumn(statistics::TStatId id, const char* heading = "", bool isAverage = false)
      : Id(id), Heading(heading), IsAverage(isAverage) {}

  statistics::TStatId Id;
  const char* Heading;
  bool IsAverage;
};
using TReportColumns = std::vector<RReportColumn>;

constexpr bool Averaged = true;

// The names are equally wide in all tables of a report.
TEntyMajorLine BeginTable(const std::string& heading, const TReportColumns& columns) {
  TEntyMajorLine table;
  table.PageBreak = reports::TPageBreak::Group;
  table.AddColumn({.Id = aidIdentity}, {.Text = heading, .TextColor = reports::Ink, .Width = reports::WidthByPlace});
  for (const RReportColumn& column : columns) {
    const bool isText = column.Id == aidaPrimePosition || column.Id == aidaSecPosandRatings ||
                        column.Id == aidaReliefIndicator || column.Id == aidaFullCOntrol;
    const TStatSource source = column.Id <= aidrpPCT ? TStatSource::sdsDD : TStatSource::sdsYolt;
    table.AddColumn({source, column.Id, column.IsAverage ? statistics::PerPlayer : 0},
                    {.Text = column.Heading, .HAlign = isText ? reports::THAlign::Left : reports::THAlign::Right});
  }
  table.AddHeadings(1.5);
  return table;
}

TEntyMajorLine MakePlayerTable(const std::string& heading, const TReportColumns& columns, const TPlayers& players,
                               TColor color) {
  TEntyMajorLine table = BeginTable(heading, columns);
  for (const TPlayer* player : players) {
    table.AddRow(MakePlayerRow(player, player->GetPrimaryPosition()), {.TextColor = color});
  }
  return table;
}

TPlayers SortPlayers(const TPlayers& players, std::vector<TReportAttrSort::RKey> keys) {
  struct RRow {
    const TPlayer* Player;
    statistics::TReportEntityStatsPlayer Entity;
    const statistics::TReportEntity& operator*() const { return Entity; }
  };
  std::vector<RRow> rows;
  for (const TPlayer* player : players) rows.push_back({player, MakePlayerRow(player, 0)});
  TReportAttrSort(std::move(keys)).Sort(rows);
  TPlayers sorted;
  for (const RRow& row : rows) sorted.push_back(row.Player);
  return sorted;
}

TPlayers KeepThoseWith(TPlayers players, std::uint16_t storage::RBattingRecord::*games) {
  std::erase_if(players, [=](const TPlayer* player) {
    return !player->GetSeasonStats() || player->GetSeasonStats()->Batting.*games == 0;
  });
  return players;
}

std::string MakeTitle(const storage::TBBComponent& component, const char* kind) {
  return component.GetOrganization().GetDataDisk().GetName() + " - " + platform::ToUpper(component.GetLongName()) +
         kind;
}

TEntyMajorLine MakePitchingRatings(const storage::TTeam& team) {
  TPlayers pitchers = SelectRoster(team, TRosterPart::Pitchers);
  std::ranges::stable_partition(pitchers, [](const TPlayer* player) { return player->IsPitcher(); });
  TReportColumns columns = {aidaThrows,    aidaBothPitGrades,    aidaReliefIndicator, aidaFullCOntrol,
                            aidaHomeRuns,  aidaMoveToFirst,      aidaHitsBatsmen,     aidaBalk,
                            aidaWildPitch, aidaBothDurabilities, aidaReliefIndicator};
  const storage::TOrganization& organization = team.GetOrganization();
  if (!organization.Is(storage::TOrganizationFlag::AIMActive)) {
    return MakePlayerTable("Yolt Pitching", columns, pitchers, reports::Red);
  }

  columns.insert(columns.end(), {aidaInjury, colMaxWorkableBatters, colRecovery, colMaxBattersFaced});
  TEntyMajorLine table = BeginTable("Yolt Pitching", columns);
  const storage::TSchedule& schedule = organization.GetSchedule();
  const auto statuses = schedule.GetTeamAIMStatuses(team, pitchers, schedule.GetCurrentDay());
  for (std::size_t i = 0; i < pitchers.size(); ++i) {
    const statistics::TReportEntityStatsPlayer row(
        {.Player = pitchers[i], .Component = &team, .PlayerStatus = statuses[i] ? &*statuses[i] : nullptr}, {},
        statistics::TRowName::LastFirst);
    table.AddRow(row, {.TextColor = reports::Red});
  }
  return table;
}

TReportShell MakeLineupList(const storage::TLineup& lineup, const TEntityStatsPlayerLineup& members) {
  constexpr int NameWidth = 24;
  TEntyMajorLine table;
  table.AddColumn({TStatSource::sdsYolt, aidaShortPositionName}, {.Width = 4});
  table.AddColumn({.Id = aidIdentity}, {.TextColor = reports::Ink, .Width = NameWidth});
  for (const tLineupSpot& spot : members.GetSpots()) {
    table.AddRow(MakePlayerRow(spot.Player, ToInt(spot.Position)), {.TextColor = reports::Green});
  }
  TReportShell list;
  list.Add(reports::MakeBanner(lineup.GetName(), reports::Blue));
  list.Add(std::move(table));
  return list;
}

void AddLineupLists(TReportShell& report, const storage::TTeam& team) {
  const std::vector<storage::TLineup>& saved = team.GetLineups();
  for (std::size_t first = 0; first < saved.size(); first += 2) {
    reports::TReportsLine pair{.PageBreak = reports::TPageBreak::Group};
    for (std::size_t i = first; i < std::min(first + 2, saved.size()); ++i) {
      if (i > first) pair.AddGap(6);
      pair.AddReport(MakeLineupList(saved[i], TEntityStatsPlayerLineup(saved[i], team)));
    }
    report.Add(std::move(pair));
    report.AddGap(0.5);
  }
}

TEntyMajorLine MakeEvaluation(const storage::TTeam& team) {
  TEntyMajorLine table = BeginTable("LINEUP", {{aidaPlatoonVsRight, "Plat R"},
                                               {aidaPlatoonVsLeft, "Plat L"},
                                               {aidbAVG, "", Averaged},
                                               {aidbOBP, "", Averaged},
                                               {aidbSLG, "", Averaged},
                                               aidbRCpG,
                                               aidbHR,
                                               {aidaSpeed, "Speed", Averaged},
                                               aidruSB,
                                               aidruCS,
                                               aidruSBP,
                                               {aidaIFDefAsgnRating, "Inf Def"},
                                               {aidaDefAsgnRating, "Tot Def"},
                                               {aidaOFArms, "OF Arms"}});
  for (const storage::TLineup& lineup : team.GetLineups()) {
    table.AddRow(TEntityStatsPlayerLineup(lineup, team), {.TextColor = reports::Blue});
  }
  return table;
}

TEntyMajorLine MakeBattersAndBench(const storage::TTeam& team) {
  TEntyMajorLine table = BeginTable("LINEUP", {aidaBatsRight,
                                               aidaBatsLeft,
                                               aidaBatsBoth,
                                               aidbAVG,
                                               aidbOBP,
                                               aidbSLG,
                                               aidbRCpG,
                                               aidbHR,
                                               aidbRBI,
                                               {aidaSpeed, "Speed", Averaged},
                                               aidruSB,
                                               aidruCS,
                                               aidruSBP});
  const TPlayers players = SelectRoster(team, TRosterPart::PositionPlayers);
  double spacing = 1;
  for (const storage::TLineup& lineup : team.GetLineups()) {
    TPlayers bench = players;
    std::erase_if(bench, [&](const TPlayer* player) {
      const int slot = lineup.FindPlayerSlot(player->GetId());
      return slot >= 1 && slot <= LastBattingSlot;
    });
    table.AddRow(TEntityStatsPlayerLineup(lineup, team), {.TextColor = reports::Blue, .SpacingFactor = spacing});
    table.AddRow(TReportEntityStatsPlayerSPC(bench, "Bench"), {.TextColor = reports::Blue});
    spacing = 1.6;  // keeps the pairs apart
  }
  return table;
}

TEntyMajorLine MakeStaff(const storage::TTeam& team) {
  TEntyMajorLine table = BeginTable("PITCHING", {aidaThrowsRight, aidaThrowsLeft, aidpW, aidpL, aidpS, aidpPCT, aidpIP,
                                                 aidpER9, aidpBR9, aidpH9, aidpBB9, aidpSO9, aidpHR9});
  const TPlayers pitchers = SelectRoster(team, TRosterPart::Pitchers);
  const auto sixth = pitchers.begin() + std::min<std::ptrdiff_t>(5, std::ssize(pitchers));
  table.AddRow(TReportEntityStatsPlayerSPC({pitchers.begin(), sixth}, "Top 5"), {.TextColor = reports::Red});
  table.AddRow(TReportEntityStatsPlayerSPC({sixth, pitchers.end()}, "BullPen"), {.TextColor = reports::Red});
  return table;
}

void AddShortRoster(TReportShell& report, const storage::TTeam& team) {
  reports::TTitleLine title = reports::MakeLine(
      team.GetFullName() + "  (roster size " + std::to_string(team.GetRoster().size()) + ")", reports::Blue, 1.5);
  title.Cell.IsBold = true;
  title.PageBreak = reports::TPageBreak::Group;
  report.Add(std::move(title));

  reports::TReportsLine tables;
  const auto add = [&](TRosterPart part, const char* noun, const TReportColumns& columns, TColor color) {
    const TPlayers players = SelectRoster(team, part);
    TReportShell table;
    table.Add(MakePlayerTable(noun + std::to_string(players.size()), columns, players, color));
    tables.AddReport(std::move(table));
  };
  add(TRosterPart::Pitchers, "PITCHERS - ", {aidaThrows, aidaBothPitGrades, aidaReliefIndicator, aidaFullCOntrol},
      reports::Red);
  tables.AddGap(3);
  add(TRosterPart::PositionPlayers, "PLAYERS - ",
      {aidaPrimePosition, aidaPrimeRating, aidaBats, aidaSpeed, aidaSecPosandRatings}, reports::Blue);
  report.Add(std::move(tables));
  report.AddGap(0.5);
}

void AddGroupBanner(TReportShell& report, const storage::TBBComponent& group) {
  const bool isLeague = group.GetKind() == storage::TComponentKind::Conference;
  reports::TTitleLine banner = reports::MakeBanner(group.GetName(), isLeague ? reports::Red : reports::Green);
  banner.PageBreak = reports::TPageBreak::Group;
  report.Add(std::move(banner));
}

}  // namespace

TTeamRosterReport::TTeamRosterReport(const storage::TTeam& team) : TReportShell(MakeTitle(team, " Roster Report")) {
  const TPlayers all = SelectRoster(team, TRosterPart::All);
  if (all.empty()) {
    Add(reports::MakeLine("This team has no players yet.", reports::Ink));
    return;
  }
  const TPlayers pitchers = SortPlayers(SelectRoster(team, TRosterPart::Pitchers),
                                        {{{TStatSource::sdsDD, aidpER9}}, {{TStatSource::sdsDD, aidpOP}, true}});
  const TPlayers batters = SortPlayers(KeepThoseWith(all, &storage::RBattingRecord::Games),
                                       {{{TStatSource::sdsDD, aidbAVG}, true}, {{TStatSource::sdsDD, aidbPA}, true}});
  const TEntyMajorLine tables[] = {
      MakePitchingRatings(team),
      MakePlayerTable("Yolt Ratings",
                      {aidaPrimePosition,
                       aidaPrimeRating,
                       aidaBats,
                       aidaFullPlatoon,
                       aidaHitandRun,
                       aidaSpeed,
                       aidaFullSteal,
                       aidaArm,
                       aidaInjury,
                       aidaCatcherThrow,
                       aidaPassedBall,
                       {colBlank, " "},
                       aidaSecPosandRatings},
                      all, reports::Blue),
      MakePlayerTable("Pitching",
                      {{aidaThrows, "T"},
                       aidpER9,
                       aidpW,
                       aidpL,
                       aidpPCT,
                       aidpS,
                       aidpG,
                       aidspG,
                       aidpIP,
                       aidpH,
                       aidpR,
                       aidpER,
                       aidpHR,
                       aidpSO,
                       aidpBB,
                       aidpHB,
                       aidpWP,
                       aidpBK},
                      pitchers, reports::Red),
      MakePlayerTable(
          "Pitching",
          {{aidaThrows, "T"}, aidpER9, aidpR9, aidpBR, aidpBR9, aidpH9, aidpBB9, aidpSO9, aidpHR9, aidpSOBB, aidpUERP},
          pitchers, reports::Red),
      MakePlayerTable("Batting",
                      {aidaPrimePosition, aidbG, aidbPA, aidbAB, aidbH, aidbB2, aidbB3, aidbHR, aidbTB, aidbR, aidbRBI,
                       aidbSO, aidbBB, aidbIBB, aidbHBP, aidbSH, aidbSF, aidbGIDP},
                      batters, reports::Blue),
      MakePlayerTable("Batting",
                      {aidaPrimePosition, aidbAVG, aidbOBP, aidbSLG, aidbPRO, aidbISO, aidbSECA, aidbTA, aidbRCt,
                       aidbRCpG, aidruASB, aidruSB, aidruCS, aidruSBP},
                      batters, reports::Blue),
      MakePlayerTable(
          "Defense",
          {aidaPrimePosition, aidfG, aidfTC, aidfSC, aidfPO, aidfA, aidfE, aidfDP, aidfFLD, aidfTCG, aidfRNG},
          KeepThoseWith(all, &storage::RBattingRecord::FieldingGames), reports::Green)};
  for (const TEntyMajorLine& table : tables) {
    Add(table);
    AddGap();
  }
}

TTeamLineupReport::TTeamLineupReport(const storage::TTeam& team) : TReportShell(MakeTitle(team, " Lineup Report")) {
  if (team.GetLineups().empty()) {
    Add(reports::MakeLine("This team has no saved lineups yet. Make one under Jump > Team Lineup.", reports::Ink));
    return;
  }
  AddLineupLists(*this, team);
  for (const TEntyMajorLine& table : {MakeEvaluation(team), MakeBattersAndBench(team), MakeStaff(team)}) {
    Add(table);
    AddGap();
  }
}

TLeagueRosterReport::TLeagueRosterReport(const storage::TBBComponent& component)
    : TReportShell(MakeTitle(component, " Roster Report")) {
  using statistics::TOrganizationStandings;
  const TOrganizationStandings standings(component.GetOrganization(), TOrganizationStandings::RWithoutSchedule());
  for (const statistics::TStanding* row : standings.ByGamesBehind()) {
    if (row->Component != &component && !component.Contains(*row->Component)) continue;
    row->Team() ? AddShortRoster(*this, *row->Team()) : AddGroupBanner(*this, *row->Component);
  }
}

}  // namespace lineups
