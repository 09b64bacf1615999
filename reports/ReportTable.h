#pragma once

#include <optional>
#include <vector>

#include "reports/ReportCell.h"
#include "reports/statistics/ReportEntity.h"

namespace reports {

// Where a row and a column meet, each has a say. Texts are coloured as the column wants it, but only in rows that name
// a colour themselves; a row that overrides has its own way.
struct RColumnFormat {
  std::string Text;  // the heading, unless it is the statistic's own
  THAlign HAlign = THAlign::Left;
  TTextCase Case = TTextCase::AsIs;
  std::optional<TColor> TextColor;

  // Above 0: at least so many letters wide. 0: as wide as its widest text. Below 0: as wide as every column of the
  // report with that number.
  int Width = 0;

  bool TakesRules = false;  // also those of rows that don't override
  bool Suppress = false;    // stays empty in rows that say so, too
};

struct RRowFormat {
  std::string Text;  // the heading, unless the column has one or it is the statistic's own
  TTextCase Case = TTextCase::AsIs;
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
  Always,  // it starts a page
  Group,   // it and the following lines move to the next page together, if they fit there
  None,
};

// What both kinds of tables have become once they are filled.
class TTableLine {
public:
  struct RRow {
    RRowFormat Format;
    std::vector<std::optional<RCell>> Cells;  // one for each column
  };

  TPageBreak PageBreak = TPageBreak::None;
  TColor FrameColor = TColor::None;

  const std::vector<RRow>& GetRows() const { return FRows; }
  const std::vector<RColumnFormat>& GetColumns() const { return FColumns; }

protected:
  TTableLine() = default;

  std::vector<RRow> FRows;
  std::vector<RColumnFormat> FColumns;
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
