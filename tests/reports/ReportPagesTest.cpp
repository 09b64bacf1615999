#include <gtest/gtest.h>

#include "reports/ReportPages.h"
#include "tests/reports/Sample.h"

namespace reports {
namespace {

constexpr int Line = 22;    // the sample device's
constexpr int Usable = 10;  // lines between head and foot
constexpr int PageHeight = (4 + Usable + 4 + 2) * Line + 1;

// The texts of each page, without its head.
std::vector<std::vector<std::string>> Print(const TReportShell& report, int pageHeight = PageHeight) {
  const TReportPages pages(report, TSampleDevice(), 800, pageHeight);
  std::vector<std::vector<std::string>> texts;
  for (int page = 1; page <= pages.GetPageCount(); ++page) {
    TSampleDevice device;
    pages.PrintPage(device, page, true);
    texts.emplace_back();
    for (const auto& text : device.Texts) {
      if (text.Rect.Top > 4 * Line) texts.back().push_back(text.Text);
      EXPECT_LT(text.Rect.Bottom, pageHeight - 2 * Line) << text.Text;
    }
  }
  return texts;
}

TReportShell MakeReport(std::initializer_list<std::pair<const char*, int>> groups) {
  TReportShell report;
  for (const auto& [name, lines] : groups) {
    report.Add(TTitleLine{.Cell = {.Text = name}, .PageBreak = TPageBreak::Group});
    for (int i = 1; i < lines; ++i) report.Add(TTitleLine{.Cell = {.Text = "-"}});
  }
  return report;
}

TEST(ReportPages, LongTablesGoOnUnderTheirHeadings) {
  TReportShell report;
  report.Add(MakeRoster(300));
  for (int run = 0; run < 2; ++run) {
    int player = 0;
    for (const auto& page : Print(report)) {
      ASSERT_GE(page.size(), 4u);
      EXPECT_EQ(page[0], "Name");
      for (std::size_t i = 2; i < page.size(); i += 2) EXPECT_EQ(page[i], "Player " + std::to_string(++player));
    }
    EXPECT_EQ(player, 300);
  }
}

TEST(ReportPages, GroupsStartOnANewPageWhenTheyDontFitBelow) {
  const struct {
    int First, Second;
    std::vector<std::size_t> Lines;  // on each page
  } cases[] = {{6, 4, {10}}, {6, 6, {6, 6}}, {6, 12, {6, 10, 2}}, {12, 4, {10, 6}}};
  for (const auto& c : cases) {
    std::vector<std::size_t> lines;
    for (const auto& page : Print(MakeReport({{"first", c.First}, {"second", c.Second}}))) lines.push_back(page.size());
    EXPECT_EQ(lines, c.Lines) << c.First << ' ' << c.Second;
  }
}

// A page with one line on it, or none, is wasted.
TEST(ReportPages, NoPageHoldsAnEmptyLineATotalOrAHeadingAlone) {
  constexpr std::size_t threeRows = 6;  // texts: headings and two players
  for (int before = 1; before <= Usable; ++before) {
    TReportShell report = MakeReport({{"first", before}, {"heading", 1}});
    report.Add(MakeRoster(2 * Usable));
    report.AddGap();
    for (const auto& page : Print(report)) {
      ASSERT_GE(page.size(), threeRows) << before;
      EXPECT_NE(page.back(), "heading") << before;
    }
  }
}

TEST(ReportPages, WhatIsHigherThanAPageGetsOneForItself) {
  TReportShell report;
  report.Add(TTitleLine{.Cell = {.Text = "before"}});
  report.Add(TTitleLine{.Cell = {.Text = "high", .VAlign = TVAlign::Center}, .SpacingFactor = 100});
  report.Add(TTitleLine{.Cell = {.Text = "after"}});
  TSampleDevice device;
  const TReportPages pages(report, device, 800, PageHeight);
  EXPECT_EQ(pages.GetPageCount(), 3);
}

TEST(ReportPages, AnEmptyReportHasOnePageAndPaperWithoutRoomNone) {
  EXPECT_EQ(Print(TReportShell()).size(), 1u);
  EXPECT_EQ(Print(TReportShell(), 6 * Line).size(), 0u);
}

TEST(ReportPages, WhatNeedsADarkGroundIsBlackOnPaper) {
  TReportShell report;
  report.Add(TTitleLine{.Cell = {.Text = "light", .TextColor = Chalk}, .BackColor = Board});
  report.Add(TTitleLine{.Cell = {.Text = "red", .TextColor = Red}});
  const TReportPages pages(report, TSampleDevice(), 800, PageHeight);
  for (const bool inColor : {false, true}) {
    TSampleDevice device;
    pages.PrintPage(device, 1, inColor);
    EXPECT_EQ(device.Find("light")->Color, TColor{0});
    EXPECT_EQ(device.Find("red")->Color, inColor ? Red : TColor{0});
  }
}

}  // namespace
}  // namespace reports
