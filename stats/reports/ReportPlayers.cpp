#include "stats/reports/ReportPlayers.h"

#include "reports/statistics/PositionText.h"
#include "stats/reports/ReportRows.h"
#include "stats/reports/StatsTable.h"
#include "storage/teams/Organization.h"

namespace stats {

using enum statistics::TStatId;
using reports::Blue, reports::Green, reports::Red;
using statistics::RSortOrder;
using statistics::TPositionForm;
using statistics::TStatId;
using storage::TBBComponent;
using storage::TPosition;

namespace {

constexpr TStatId BattingCounts[] = {aidbAVG, aidbG,  aidbAB, aidbR,    aidbH,   aidbB2,  aidbB3,   aidbHR,  aidbTB,
                                     aidbRBI, aidbSO, aidbBB, aidruASB, aidruSB, aidruCS, aidruSBP, aidbGIDP};
constexpr TStatId BattingRates[] = {aidbAVG, aidbOBP,  aidbSLG, aidbPRO, aidbISO, aidbSECA, aidbTA, aidbRCON,
                                    aidbRCt, aidbRCpG, aidbPA,  aidbIBB, aidbHBP, aidbSH,   aidbSF};
constexpr TStatId PitchingCounts[] = {aidpW,  aidpL,  aidpPCT, aidpS, aidpER9, aidpG,  aidspG, aidpCG, aidpSHOG,
                                      aidpQS, aidpIP, aidpH,   aidpR, aidpER,  aidpHR, aidpSO, aidpBB};
constexpr TStatId PitchingRates[] = {aidpSUP9, aidpR9,  aidpER9, aidpBF9, aidpBR9, aidpH9, aidpBB9, aidpSO9, aidpHR9,
                                     aidpERPT, aidpOBA, aidpBF,  aidpBR,  aidpIBB, aidpHB, aidpWP,  aidpBK};
constexpr TStatId ReliefCounts[] = {aidpW,  aidpL, aidpER9, aidpS,  aidpBS, aidpHLD, aidpG,  aidpGF,
                                    aidpIP, aidpH, aidpR,   aidpER, aidpHR, aidpSO,  aidpBB, aidpSOBB};
constexpr TStatId ReliefRates[] = {aidpR9,   aidpER9, aidpBF9, aidpBR9,  aidpH9, aidpBB9, aidpSO9, aidpHR9,
                                   aidpERPT, aidpOBA, aidpSOP, aidpSOPP, aidpIR, aidpIRS, aidpIRSP};

// With their widths: the tables of all positions stand in line.
using TSizedColumn = std::pair<TStatId, int>;
constexpr TSizedColumn FieldingColumns[] = {{aidfG, 6},   {aidfIP, 9},  {aidfTC, 6}, {aidfSC, 6},
                                            {aidfPO, 6},  {aidfA, 5},   {aidfE, 5},  {aidfDP, 6},
                                            {aidfFLD, 6}, {aidfTC9, 6}, {aidfRNG, 6}};
constexpr TSizedColumn CatchingColumns[] = {{aidfG, 6},    {aidfIP, 9},   {aidfOSB, 6}, {aidfOCS, 6},
                                            {aidfOSBP, 7}, {aidfOSBA, 7}, {aidfPB, 6}};

struct RPlayerList {
  const char* Title;
  const char* Rows;  // what the sort title calls them
  RSortOrder TeamOrder;
  reports::TColor Figures, SortTitle;
};

// Gathers and sorts players, and adds their tables to a report. A team's players are at first in the order of their
// main figure, all others by name.
class TPlayerTables {
public:
  TPlayerTables(reports::TReportShell& report, const TBBComponent& component, const RPlayerList& kind, RSortOrder order)
      : FReport(report), FComponent(component), FKind(kind), FOrder(order), FGatherer(component) {
    report.SetTitle(GetReportTitle(component, kind.Title));
    if (order.Statistic == None) FOrder = IsTeam() ? kind.TeamOrder : RSortOrder{aidIdentity, false};
    const bool isUsual = IsTeam() ? FOrder == kind.TeamOrder : FOrder.Statistic == aidIdentity;
    if (!isUsual) report.Add(MakeSortTitle(kind.Rows, "Player Name", FOrder, kind.SortTitle));
  }

  bool IsTeam() const { return FComponent.GetKind() == storage::TComponentKind::Team; }

  void Gather(RRowSource source) {
    FPlayers = FGatherer.GatherPlayers(source);
    statistics::TReportAttrSort(GetSortKeys(FOrder)).Sort(FPlayers);
    FTotals = FGatherer.MakeTotals(source);
  }

  void AddTable(std::string_view word, std::span<const TStatId> columns) {
    TStatsTable table;
    table.AddNames(CountText(FPlayers.size(), word));
    table.AddTeams(FComponent);
    table.AddFigures(columns, FKind.Figures);
    table.Fill(FPlayers, FPlayers.empty() ? nullptr : FTotals.get());
    table.MoveTo(FReport);
  }

  void AddPosition(TPosition position) {
    Gather({RRowSource::TKind::Fielding, ToInt(position)});
    const TPositionForm form = FPlayers.size() == 1 ? TPositionForm::Player : TPositionForm::Players;
    const std::string heading = std::to_string(FPlayers.size()) + ' ' + GetPositionText(ToInt(position), form);
    const std::span<const TSizedColumn> columns = FieldingColumns;
    AddFieldingTable(heading, position > TPosition::FirstBase ? columns : columns.first(columns.size() - 1));
    if (position == TPosition::Catcher) AddFieldingTable(heading, CatchingColumns);
  }

  void AddAllPositions() {
    Gather({RRowSource::TKind::Fielding});
    const std::string heading = CountText(std::exchange(FPlayers, {}).size(), "Player");
    AddFieldingTable(heading, std::span(FieldingColumns).first(std::size(FieldingColumns) - 2));
  }

private:
  void AddFieldingTable(const std::string& heading, std::span<const TSizedColumn> columns) {
    constexpr int teamWidth = 7, leagueWidth = 5;
    TStatsTable table;
    table.AddNames(heading);
    table.AddTeams(FComponent, teamWidth, leagueWidth);
    for (const auto& [id, width] : columns) table.AddFigure({.Id = id}, FKind.Figures, width + 1);  // and a gap
    table.Fill(FPlayers, FTotals.get());
    table.MoveTo(FReport);
  }

  reports::TReportShell& FReport;
  const TBBComponent& FComponent;
  const RPlayerList FKind;
  RSortOrder FOrder;
  const TRowGatherer FGatherer;
  TPlayerRows FPlayers;
  std::unique_ptr<TTeamRow> FTotals;
};

}  // namespace

tBattingReport::tBattingReport(const TBBComponent& component, RSortOrder order, int part) {
  TPlayerTables tables(*this, component, {"Player Batting", "Players", {aidbAVG, true}, Blue, Red}, order);
  tables.Gather({RRowSource::TKind::Batting});
  if (tables.IsTeam() || part == 1) tables.AddTable("Player", BattingCounts);
  if (tables.IsTeam() || part != 1) tables.AddTable("Player", BattingRates);
}

tPitchingReport::tPitchingReport(const TBBComponent& component, RSortOrder order) {
  TPlayerTables tables(*this, component, {"Player Pitching", "Pitchers", {aidpER9, false}, Red, Blue}, order);
  tables.Gather({RRowSource::TKind::Pitching});
  tables.AddTable("Pitcher", PitchingCounts);
  tables.AddTable("Pitcher", PitchingRates);
}

tReliefPitchingReport::tReliefPitchingReport(const TBBComponent& component, RSortOrder order) {
  TPlayerTables tables(*this, component, {"Player Relief Pitching", "Pitchers", {aidpER9, false}, Red, Blue}, order);
  tables.Gather({RRowSource::TKind::ReliefOnly});
  tables.AddTable("Reliever", ReliefCounts);
  tables.AddTable("Reliever", ReliefRates);
}

tFieldingReport::tFieldingReport(const TBBComponent& component, RSortOrder order, int position) {
  TPlayerTables tables(*this, component, {"Player Fielding", "Players", {aidfFLD, true}, Green, Red}, order);
  if (!tables.IsTeam()) {
    tables.AddPosition(static_cast<TPosition>(position));
    return;
  }
  for (int each = ToInt(TPosition::Catcher); each <= ToInt(TPosition::RightField); ++each) {
    tables.AddPosition(static_cast<TPosition>(each));
  }
  tables.AddPosition(TPosition::Pitcher);
  tables.AddAllPositions();
}

}  // namespace stats
