#include <gtest/gtest.h>

#include "reports/ReportLayout.h"
#include "tests/reports/Sample.h"

namespace reports {
namespace {

using enum statistics::TStatId;
using statistics::RDataValue;

TEntyMajorLine MakeTable(const char* name, const RColumnFormat& format) {
  TEntyMajorLine table;
  table.AddColumn({.Id = aidIdentity}, format);
  table.AddColumn({.Id = aidbH}, {.HAlign = THAlign::Right});
  table.AddRow(TSampleEntity({{aidIdentity, RDataValue(name)}, {aidbH, statistics::Whole(1)}}));
  return table;
}

int GetColumnWidth(const TTableLine& table) {
  TReportShell report;
  report.Add(table);
  const TReportLayout layout(report, TSampleDevice());
  return layout.GetWidth() - 32;  // without the second column
}

TEST(ReportLayout, ColumnsAreAsWideAsTheyAskForAndAsTheirTextsNeed) {
  EXPECT_EQ(GetColumnWidth(MakeTable("", {.Width = 5})), 52);
  EXPECT_EQ(GetColumnWidth(MakeTable("", {})), 2);
  EXPECT_EQ(GetColumnWidth(MakeTable("12345", {})), 72);
  EXPECT_GT(GetColumnWidth(MakeTable("12345", {.Width = 5})), 50);  // nothing is cut off
}

TEST(ReportLayout, TablesShareTheWidthOfColumnsWithTheSameNumber) {
  TReportShell report;
  report.Add(MakeTable("Li", {.Width = -1}));
  report.Add(MakeTable("Castellano", {.Width = -1}));
  TSampleDevice device;
  const TReportLayout layout(report, device);
  layout.Paint(device, 0, layout.GetHeight());
  ASSERT_EQ(device.Texts.size(), 4u);
  EXPECT_EQ(device.Texts[1].Rect.Right, device.Texts[3].Rect.Right);
  EXPECT_GE(device.Texts[1].Rect.Left, 100);
}

TEST(ReportLayout, PaintsOnlyWhatIsSeen) {
  TReportShell report;
  report.Add(MakeRoster(300));
  TSampleDevice device;
  const TReportLayout layout(report, device);
  layout.Paint(device, 22 * 100, 22 * 103);
  EXPECT_TRUE(device.Find("Player 100"));
  EXPECT_TRUE(device.Find("Player 102"));
  EXPECT_LE(device.Texts.size(), 2u * 4);
}

TEST(ReportLayout, ReportsStandSideBySide) {
  TReportsLine line;
  for (const char* name : {"left", "right"}) {
    TReportShell part;
    part.Add(MakeTable(name, {}));
    line.AddReport(std::move(part));
    line.AddGap(4);
  }
  TReportShell report;
  report.Add(TTitleLine{.Cell = {.Text = "title"}});
  report.Add(std::move(line));
  TSampleDevice device;
  const TReportLayout layout(report, device);
  layout.Paint(device, 0, layout.GetHeight());
  const auto *left = device.Find("left"), *right = device.Find("right");
  ASSERT_TRUE(left && right);
  EXPECT_EQ(left->Rect.Top, right->Rect.Top);
  EXPECT_GE(left->Rect.Top, 22);
  EXPECT_GE(right->Rect.Left, left->Rect.Right + 40);
  EXPECT_EQ(layout.GetHeight(), 44);
}

}  // namespace
}  // namespace reports
