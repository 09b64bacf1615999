#include "stats/reports/ReportClubs.h"

#include "reports/ComponentReports.h"
#include "reports/statistics/entities/ReportEntityStandings.h"
#include "stats/reports/ReportRows.h"
#include "stats/reports/StatsTable.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace stats {

using enum statistics::TStatId;
using reports::Blue, reports::Green, reports::Red;
using reports::LiesIn;
using reports::TColor;
using statistics::RSortOrder;
using statistics::TReportAttrSort;
using statistics::TRunsRow;
using statistics::TStatId;
using storage::TBBComponent;
using storage::TComponentKind;

namespace {

// The same three tables serve the summary and the club reports.
struct RClubTable {
  const char* Name;
  RSortOrder Order;
  std::span<const TStatId> Columns;
};

constexpr TStatId ClubBattingColumns[] = {aidbAVG, aidbOBP,        aidbSLG, aidtsrG, aidbAB,  aidbH,
                                          aidbB2,  aidbB3,         aidbHR,  aidbR,   aidbRpG, aidbSO,
                                          aidbBB,  aidtsrLOBTotal, aidruSB, aidruCS, aidruSBP};
constexpr TStatId ClubPitchingColumns[] = {aidpER9, aidtsrG, aidpCG, aidpSHOG, aidpQS, aidpS,  aidpIP, aidpH,  aidpR,
                                           aidpER,  aidpHR,  aidpSO, aidpBB,   aidpHB, aidpWP, aidpBK, aidpOBA};
constexpr TStatId ClubFieldingColumns[] = {aidfFLD, aidtsrG, aidfPO,   aidfA,      aidfE,   aidtsrDP, aidtsrTP, aidfPB,
                                           aidfOSB, aidfOCS, aidfOSBP, aidtsrOSBA, aidfDER, aidpUER,  aidpUERP};
constexpr RClubTable ClubBatting = {"Batting", {aidbAVG, true}, ClubBattingColumns};
constexpr RClubTable ClubPitching = {"Pitching", {aidpER9, false}, ClubPitchingColumns};
constexpr RClubTable ClubFielding = {"Fielding", {aidfFLD, true}, ClubFieldingColumns};

RSortOrder OrUsual(RSortOrder order, RSortOrder usual) {
  return order.Statistic == None ? usual : order;
}

void FillClubReport(reports::TReportShell& report, const TBBComponent& component, const RClubTable& kind,
                    RSortOrder order, TColor figures, TColor title) {
  report.SetTitle(GetReportTitle(component, std::string("Club ") + kind.Name));
  order = OrUsual(order, kind.Order);
  const TRowGatherer gatherer(component);
  TTeamRows teams = gatherer.GatherTeams();
  TReportAttrSort(GetSortKeys(order)).Sort(teams);

  if (order != kind.Order) report.Add(MakeSortTitle("Teams", "Team Name", order, title));
  TStatsTable table;
  table.AddNames(CountText(teams.size(), "Team"));
  table.AddFigures(kind.Columns, figures);
  table.Fill(teams, teams.size() > 1 ? gatherer.MakeTotals().get() : nullptr);
  table.MoveTo(report);
}

std::pair<TComponentKind, std::string> GetSummaryMembers(const TBBComponent& component) {
  const auto has = [&](TComponentKind kind) {
    return component.GetKind() < kind && !component.CreateComponentList(kind).empty();
  };
  if (has(TComponentKind::Conference)) return {TComponentKind::Conference, "League"};
  if (has(TComponentKind::Division)) return {TComponentKind::Division, "Division"};
  return {TComponentKind::Team, "Team"};
}

TStatsTable MakeScoringTable(const TBBComponent& component) {
  constexpr int inningWidth = 6, sumWidth = 8;
  TStatsTable table;
  table.AddTeams(component);
  table.AddText(aidtsrRunsRowDescriptor, WidthByPlace);
  for (int inning = 1; inning <= statistics::ExtraInnings; ++inning) {
    table.AddFigure({.Id = aidtsrRunsByInning, .Param = inning}, Blue, inningWidth);
  }
  for (const TStatId id : GetStatistics(aidtsrRunsTotal, aidtsrRunsLate)) table.AddFigure({.Id = id}, Blue, sumWidth);
  table.AddHeadings();
  return table;
}

}  // namespace

tSummaryStatsReport::tSummaryStatsReport(const TBBComponent& component, RSortOrder order)
    : TReportShell(GetReportTitle(component, "Summary")) {
  const auto [kind, word] = GetSummaryMembers(component);
  const TRowGatherer gatherer(component);
  TTeamRows members = gatherer.GatherMembers(component.CreateComponentList(kind));
  const auto totals = members.size() > 1 ? gatherer.MakeTotals() : nullptr;

  if (order.Statistic != None) Add(MakeSortTitle(word + "s", "Team Name", order, Blue));
  for (const auto& [part, color] : {std::pair(&ClubBatting, Blue), {&ClubPitching, Red}, {&ClubFielding, Green}}) {
    TReportAttrSort(GetSortKeys(OrUsual(order, part->Order))).Sort(members);
    TStatsTable table;
    table.AddNames(word + ' ' + part->Name);
    table.AddFigures(part->Columns, color);
    if (part == &ClubBatting && kind != TComponentKind::Team) table.AddFigure({.Id = aidtsrRunsRequiredPerWin}, color);
    table.Fill(members, totals.get());
    table.MoveTo(*this);
  }
}

tTeamBattingReport::tTeamBattingReport(const TBBComponent& component, RSortOrder order) {
  FillClubReport(*this, component, ClubBatting, order, Blue, Red);
}

tTeamPitchingReport::tTeamPitchingReport(const TBBComponent& component, RSortOrder order) {
  FillClubReport(*this, component, ClubPitching, order, Red, Blue);
}

tTeamFieldingReport::tTeamFieldingReport(const TBBComponent& component, RSortOrder order) {
  FillClubReport(*this, component, ClubFielding, order, Red, Blue);
}

tTeamScoringReport::tTeamScoringReport(const TBBComponent& component, RSortOrder order)
    : TReportShell(GetReportTitle(component, "Club Scoring")) {
  constexpr RSortOrder usual = {aidbR, true};
  order = OrUsual(order, usual);
  const TRowGatherer gatherer(component);
  TTeamRows teams = gatherer.GatherTeams({RRowSource::TKind::Batting});
  TReportAttrSort({GetSortKeys(order).front()}).Sort(teams);

  if (order != usual) Add(MakeSortTitle("Teams", "Team Name", order, Red));
  const auto addTable = [&](const TBBComponent& subject, std::initializer_list<TRunsRow> rows) {
    TStatsTable table = MakeScoringTable(component);
    for (const TRunsRow runs : rows) table.AddRow(*gatherer.MakeRunsRow(subject, runs));
    table.MoveTo(*this);
  };
  for (const auto& team : teams) {
    addTable(team->GetComponent(),
             {TRunsRow::Own, TRunsRow::OwnPercent, TRunsRow::Opponents, TRunsRow::OpponentsPercent});
  }
  if (teams.size() > 1) addTable(component, {TRunsRow::Own, TRunsRow::OwnPercent});
  if (teams.empty()) addTable(component, {});
}

tTeamVsTeamReport::tTeamVsTeamReport(const TBBComponent& component)
    : TReportShell(GetReportTitle(component, "Team vs Team")) {
  constexpr int recordWidth = 7;
  const storage::TOrganization& organization = component.GetOrganization();
  const storage::TSchedule& schedule = organization.GetSchedule();
  const statistics::TOrganizationStandings standings(organization);
  for (const TBBComponent* league : reports::GetTables(organization)) {
    if (league && !LiesIn(component, league) && !LiesIn(*league, &component)) continue;
    auto rows = standings.ByWinLossPercent();
    std::erase_if(rows, [&](const statistics::TStanding* row) { return !LiesIn(*row->Component, league); });
    TStatsTable table;
    table.AddNames(" ");
    for (const statistics::TStanding* row : rows) {
      if (!row->Team()) continue;
      table.AddFigure({.Id = aidstnVsTeamNumberWL, .Param = ToInt(row->Team()->GetId())}, Blue, recordWidth,
                      row->Team()->GetAbbreviation());
    }
    table.AddHeadings();
    for (const statistics::TStanding* row : rows) {
      if (!LiesIn(*row->Component, &component)) continue;
      table.AddRow(statistics::TReportEntityStandings(*row, {{schedule, schedule.GetSeasonLength()}}),
                   reports::GetStandingsFormat(*row->Component));
    }
    table.MoveTo(*this);
  }
}

}  // namespace stats
