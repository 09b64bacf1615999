#include <gmock/gmock.h>

#include "platform/Files.h"
#include "reports/ReportHtml.h"
#include "tests/platform/TestFolder.h"
#include "tests/reports/Sample.h"

namespace reports {
namespace {

using testing::HasSubstr;

TEST(ReportHtml, IsATableOfEscapedTexts) {
  using enum statistics::TStatId;
  TReportShell report("A & B");
  report.Add(TTitleLine{.Cell = {.Text = "<b>Pe\xF1\x61", .HAlign = THAlign::Center, .Rule = TRule::Bottom}});
  TEntyMajorLine table;
  table.AddColumn({.Id = aidIdentity});
  table.AddColumn({.Id = aidbH}, {.HAlign = THAlign::Right, .TakesRules = true});
  table.AddColumn({});
  table.AddRow(TSampleEntity({{aidIdentity, statistics::RDataValue("  J. Li")}, {aidbH, statistics::Whole(3)}}),
               {.Rule = TRule::BottomInset});
  report.Add(table);

  const std::string html = WriteHTML(report);
  EXPECT_THAT(html, testing::StartsWith("<HTML>\r\n<HEAD>\r\n<TITLE>A &#38; B</TITLE>\r\n"));
  EXPECT_THAT(html, testing::EndsWith("<BODY>\r\n"
                                      "<P ALIGN=CENTER CLASS=\"under\"><U>&#60;b&#62;Pe&#241;a</U></P>\r\n"
                                      "<TABLE CELLSPACING=2 CELLPADDING=2>\r\n<TR>\r\n"
                                      "<TD ALIGN=LEFT>&nbsp;&nbsp;J. Li</TD>\r\n"
                                      "<TD ALIGN=RIGHT><U>3</U></TD>\r\n"
                                      "<TD> </TD>\r\n"
                                      "</TR>\r\n</TABLE>\r\n"
                                      "</BODY>\r\n</HTML>\r\n"));
}

TEST(ReportHtml, HasTheSidesColorsAndAHeadingOverEveryColumn) {
  TReportShell report;
  report.Add(MakeBanner("Visitors", Blue));
  report.Add(MakeLine("Home run", Coral));
  for (const bool isSecond : {false, true}) {
    TEntyMajorLine table;
    table.AddColumn({.Id = statistics::TStatId::aidfPO}, {.Suppress = true});
    table.AddRow(statistics::TTitleEntity(false), {.Override = true, .Suppress = isSecond, .RepeatOnPages = true});
    report.Add(table);
  }
  const std::string html = WriteHTML(report);
  EXPECT_THAT(html, HasSubstr("CLASS=\"band blue bold\">Visitors</P>"));
  EXPECT_THAT(html, HasSubstr("CLASS=\"red\">Home run</P>"));
  EXPECT_THAT(html, testing::ContainsRegex(">PO</TD>.*</TABLE>.*>PO</TD>"));
}

TEST(ReportHtml, EachFileGetsANameOfItsOwn) {
  const platform::TTestFolder home;
  const char* before = std::getenv("YOLT_HOME");
  const std::string kept = before ? before : "";
  setenv("YOLT_HOME", home.GetPath().c_str(), 1);
  const auto first = SaveReportAsHTML(TReportShell("one"));
  std::filesystem::create_symlink(home / "not there", first.parent_path() / "RPT00000001.html");
  const auto second = SaveReportAsHTML(TReportShell("two"));
  before ? setenv("YOLT_HOME", kept.c_str(), 1) : unsetenv("YOLT_HOME");
  EXPECT_EQ(first.filename(), "RPT00000000.html");
  EXPECT_EQ(second.filename(), "RPT00000002.html") << "A link leads elsewhere.";
  EXPECT_TRUE(platform::ReadIfPresent(first));
}

}  // namespace
}  // namespace reports
