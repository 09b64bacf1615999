#include "stats/reports/StatsTable.h"

#include <algorithm>

#include "reports/ComponentReports.h"
#include "reports/statistics/Catalogue.h"
#include "storage/teams/Organization.h"

namespace stats {

using reports::Ink;
using reports::TColor;
using statistics::TStatId;

void TStatsTable::AddNames(std::string heading, int width) {
  FTable.AddColumn({.Id = TStatId::aidIdentity}, {.Text = std::move(heading), .TextColor = Ink, .Width = width});
}

void TStatsTable::AddTeams(const storage::TBBComponent& reported, int teamWidth, int leagueWidth) {
  AddText(TStatId::colTeamInitials, teamWidth);
  if (HasLeagues(reported)) AddText(TStatId::colTeamLeagueInitials, leagueWidth);
}

void TStatsTable::AddText(TStatId id, int width, TColor color) {
  FTable.AddColumn({.Id = id}, {.TextColor = color, .Width = width});
}

void TStatsTable::AddFigure(const statistics::TStatDef& def, TColor color, int width, std::string heading) {
  FTable.AddColumn(def, {.Text = std::move(heading),
                         .HAlign = reports::THAlign::Right,
                         .TextColor = color,
                         .Width = width,
                         .Suppress = true});
}

void TStatsTable::AddFigures(std::span<const TStatId> ids, TColor color) {
  for (const TStatId id : ids) AddFigure({.Id = id}, color);
}

void TStatsTable::AddRow(const statistics::TReportEntity& row, const reports::RRowFormat& format) {
  FTable.AddRow(row, format);
}

void TStatsTable::AddTotals(const statistics::TReportEntity& totals) {
  FTable.AddRow(totals, {.TextColor = Ink, .Rule = reports::TRule::Top, .RuleColor = reports::Green, .Override = true});
}

void TStatsTable::MoveTo(reports::TReportShell& report) {
  const auto isTable = [](const reports::TReportLine& line) {
    return std::holds_alternative<reports::TTableLine>(line);
  };
  if (std::ranges::any_of(report.GetLines(), isTable)) {
    report.AddGap();
    FTable.PageBreak = reports::TPageBreak::Group;
  }
  report.Add(std::move(FTable));
}

bool HasLeagues(const storage::TBBComponent& component) {
  return !component.CreateComponentList(storage::TComponentKind::Conference).empty();
}

std::string GetReportTitle(const storage::TBBComponent& component, std::string_view kind) {
  return reports::GetCaption(component).append(" - ").append(kind);
}

reports::TTitleLine MakeSortTitle(std::string_view rows, std::string_view name, statistics::RSortOrder order,
                                  TColor color) {
  if (order.Statistic != TStatId::aidIdentity) name = GetStatistic(order.Statistic).LongName;
  return reports::MakeBanner(
      std::string(rows).append(" sorted by ").append(name).append(order.Descending ? " - Descending" : " - Ascending"),
      color);
}

}  // namespace stats
