#pragma once

#include <span>
#include <string>
#include <string_view>

#include "reports/ReportShell.h"
#include "reports/statistics/leaders/LeaderBoardStats.h"

namespace storage {
class TBBComponent;
}  // namespace storage

// How the statistics program's reports are laid out.
namespace stats {

using reports::CountText;
using reports::WidthByPlace;

// A table of players or teams: names on the left in ink, then figures in the report's color. Columns come first.
class TStatsTable {
public:
  // Widths count in letters.
  void AddNames(std::string heading, int width = WidthByPlace);
  // "Tm", and "Lg" if the component has leagues.
  void AddTeams(const storage::TBBComponent& reported, int teamWidth = WidthByPlace, int leagueWidth = WidthByPlace);
  void AddText(statistics::TStatId id, int width, reports::TColor color = reports::Ink);
  void AddFigure(const statistics::TStatDef& def, reports::TColor color, int width = 0, std::string heading = {});
  void AddFigures(std::span<const statistics::TStatId> ids, reports::TColor color);

  void AddHeadings() { FTable.AddHeadings(); }
  void AddRow(const statistics::TReportEntity& row, const reports::RRowFormat& format = {.TextColor = reports::Ink});
  void AddTotals(const statistics::TReportEntity& totals);

  // The headings, these rows, and the totals if there are any.
  template <class TRows>
  void Fill(const TRows& rows, const statistics::TReportEntity* totals = nullptr) {
    AddHeadings();
    for (const auto& row : rows) AddRow(*row);
    if (totals) AddTotals(*totals);
  }

  // Below an empty line, unless it is the report's first table. On paper it stays whole where it can.
  void MoveTo(reports::TReportShell& report);

private:
  reports::TEntyMajorLine FTable;
};

bool HasLeagues(const storage::TBBComponent& component);
std::string GetReportTitle(const storage::TBBComponent& component, std::string_view kind);

// "Teams sorted by Home Runs - Descending". `name` is what the rows' names are called.
reports::TTitleLine MakeSortTitle(std::string_view rows, std::string_view name, statistics::RSortOrder order,
                                  reports::TColor color);

}  // namespace stats
