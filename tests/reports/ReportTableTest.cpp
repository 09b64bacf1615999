#include <gtest/gtest.h>

#include "reports/ReportTable.h"
#include "tests/reports/Sample.h"

namespace reports {
namespace {

using statistics::RDataValue;
using statistics::Real;
using statistics::TValueStatus;
using statistics::Whole;

TEST(ReportTable, ShowsValuesAsTheyArePublished) {
  const struct {
    RDataValue Value;
    const char* Text;
  } cases[] = {
      {Real(3, 0.3), " .300"},
      {Real(3, 5.0 / 16, TValueStatus::Partial), " .313"},
      {Real(3, 0, TValueStatus::Undefined), "-"},
      {Real(3, 0, TValueStatus::NotAvailable), ""},
      {Whole(0), "0"},
      {RDataValue("", TValueStatus::NotAvailable), ""},
      {RDataValue("12", TValueStatus::Valid), "12"},
      {RDataValue(), ""},
  };
  for (const auto& c : cases) EXPECT_EQ(GetValueText(c.Value), c.Text);
}

// The single cell of a table.
std::optional<TValueCell> Cross(const RDataValue& value, const RRowFormat& row, const RColumnFormat& column) {
  using enum statistics::TStatId;
  TEntyMajorLine byEntity;
  byEntity.AddColumn({.Id = aidbH}, column);
  byEntity.AddRow(TSampleEntity({{aidbH, value}}), row);
  TAttrMajorLine byStatistic;
  byStatistic.AddRow({.Id = aidbH}, row);
  byStatistic.AddColumn(TSampleEntity({{aidbH, value}}), column);
  const auto& cell = byEntity.GetRows()[0].Cells[0];
  const auto& other = byStatistic.GetRows()[0].Cells[0];
  EXPECT_EQ(cell.has_value(), other.has_value());
  if (cell && other) {
    EXPECT_EQ(cell->Text, other->Text);
  }
  return cell;
}

TEST(ReportTable, ColumnsColourTheTextOfRowsThatNameAColour) {
  const struct {
    RDataValue Value;
    std::optional<TColor> Row, Column;
    bool Override;
    TColor Color;
  } cases[] = {
      {Whole(1), Gray, Blue, false, Blue},
      {Whole(1), Red, {}, false, Red},
      {Whole(1), {}, Blue, false, Ink},
      {Whole(1), Red, Blue, true, Red},
      {Whole(1, TValueStatus::Partial), Red, Blue, false, Gray},
  };
  for (const auto& c : cases) {
    const RRowFormat row = {.TextColor = c.Row, .Override = c.Override};
    EXPECT_EQ(Cross(c.Value, row, {.TextColor = c.Column})->TextColor, c.Color);
  }
}

TEST(ReportTable, HeadingsComeFromTheColumnThenTheRowThenTheStatistic) {
  const RDataValue heading("H", TValueStatus::Heading);
  EXPECT_EQ(Cross(heading, {.Text = "row"}, {.Text = "hits"})->Text, "hits");
  EXPECT_EQ(Cross(heading, {.Text = "row"}, {})->Text, "row");
  EXPECT_EQ(Cross(heading, {}, {})->Text, "H");
  EXPECT_EQ(Cross(Whole(7), {.Text = "row"}, {.Text = "hits"})->Text, "7");
}

TEST(ReportTable, ACellIsEmptyOnlyWhereRowAndColumnSaySo) {
  EXPECT_FALSE(Cross(Whole(1), {.Suppress = true}, {.Suppress = true}));
  EXPECT_TRUE(Cross(Whole(1), {.Suppress = true}, {}));
  EXPECT_TRUE(Cross(Whole(1), {}, {.Suppress = true}));
}

}  // namespace
}  // namespace reports
