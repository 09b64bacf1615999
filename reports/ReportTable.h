#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "reports/ReportCell.h"
#include "reports/statistics/ReportEntity.h"

namespace reports {

// A column width: as wide as the columns at the same place in the report's other tables.
constexpr int WidthByPlace = std::numeric_limits<int>::min();

// A cell's looks come from its column's format and its row's. Its text is in ink if the row names no color, in the
// row's color if the row overrides or the column names none, and otherwise in the column's.
struct RColumnFormat {
  std::string Text;  // the heading, unless it is the statistic's own
  THAlign HAlign = THAlign::Left;
  std::optional<TColor> TextColor;

  // Above 0: at least so many letters wide. 0: as wide as its widest text. Below 0: as wide as every column of the
  // report with that number. Or WidthByPlace, which takes the numbers from -1 down.
  int Width = 0;

  bool TakesRules = false;  // it shows the rule of any row, not only of one that overrides
  bool Suppress = false;    // a cell stays empty when both its column and its row say so
};

struct RRowFormat {
  std::string Text;  // the heading, unless the column has one or it is the statistic's own
  std::optional<TColor> TextColor;
  TColor BackColor = TColor::None;
  TRule Rule = TRule::None;
  TColor RuleColor = Ink;
  double SpacingFactor = 1;  // the height, in lines
  bool Override = false;
  bool Suppress = false;
  bool RepeatOnPages = false;  // stands again on top of every further page of its table
};

// Where a line of a report may stand on paper.
enum class TPageBreak {
  Group,  // it and the following lines move to the next page together, if they fit there
  None,
};

// A filled table of either kind: rows of cells.
class TTableLine {
public:
  struct RRow {
    RRowFormat Format;
    std::vector<std::optional<TValueCell>> Cells;  // one for each column
  };

  TPageBreak PageBreak = TPageBreak::None;

  const std::vector<RRow>& GetRows() const { return FRows; }
  const std::vector<RColumnFormat>& GetColumns() const { return FColumnFormats; }

protected:
  TTableLine() = default;

  void AddColumnFormat(RColumnFormat format);

  std::vector<RRow> FRows;
  std::vector<RColumnFormat> FColumnFormats;
};

// A row for each player, team or game, a column for each statistic. The columns come first: a row asks its entity for
// all values as it is added, and doesn't need it afterwards.
class TEntyMajorLine final : public TTableLine {
public:
  void AddColumn(const statistics::TStatDef& def, RColumnFormat format = {});
  void AddRow(const statistics::TReportEntity& entity, const RRowFormat& format = {});
  void AddHeadings(double lines = 1);  // underlined, and again on top of every further page

private:
  std::vector<statistics::TStatDef> FStatDefs;
};

// The other way round: a row for each statistic, a column for each entity. Here the rows come first.
class TAttrMajorLine final : public TTableLine {
public:
  void AddRow(const statistics::TStatDef& def, const RRowFormat& format = {});
  void AddColumn(const statistics::TReportEntity& entity, const RColumnFormat& format = {});

private:
  std::vector<statistics::TStatDef> FStatDefs;
};

// The value as reports show it.
std::string GetValueText(const statistics::RDataValue& value);

}  // namespace reports
