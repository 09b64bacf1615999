#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "desktop/Fonts.h"
#include "reports/ui/ReportFiles.h"
#include "reports/ui/ReportPrinter.h"
#include "tests/platform/FailingFiles.h"
#include "tests/reports/Sample.h"

namespace reports {
namespace {

TEST(ReportPrinter, PrintsTheSamePagesEveryTime) {
  TReportShell report("Roster");
  report.Add(MakeRoster(300));
  const QTemporaryDir folder;
  RPrintOptions options = {.Font = desktop::ApplyFontDescriptor({})};
  for (const int run : {1, 2, 3}) {
    QPrinter printer(QPrinter::HighResolution);
    printer.setOutputFormat(QPrinter::PdfFormat);
    printer.setOutputFileName(folder.filePath(QString::number(run)));
    const int pages = CountPages(report, printer, options.Font);
    EXPECT_GT(pages, 3);
    if (run == 3) options.FromPage = options.ToPage = pages;
    PrintPages(report, printer, options);

    QFile file(printer.outputFileName());
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray pdf = file.readAll();
    EXPECT_EQ(pdf.count("/Type /Page\n"), run == 3 ? 1 : pages);
  }
}

TEST(ReportPrinter, TellsOfAFileThatWasNotWritten) {
  const QTemporaryDir folder;
  QPrinter printer(QPrinter::HighResolution);
  printer.setOutputFileName(folder.filePath("Roster.pdf"));
  const platform::TFailingFiles fullDisk(1);
  EXPECT_THROW(PrintPages(TReportShell("Roster"), printer, {}), platform::EFileError);
  EXPECT_FALSE(QFile::exists(folder.filePath("Roster.pdf")));
  EXPECT_EQ(printer.outputFileName(), folder.filePath("Roster.pdf"));
}

TEST(ReportFiles, AreOfferedUnderTheirTitlesWhereTheLastOneWasSaved) {
  const QTemporaryDir folder;
  RememberReportFile(folder.filePath("last.pdf"));
  EXPECT_EQ(OfferReportFile(TReportShell("../St. Paul at A/B: 1?"), "html"), folder.filePath("St. Paul at A B 1.html"));
  EXPECT_EQ(OfferReportFile(TReportShell(""), "pdf"), folder.filePath("Report.pdf"));

  TReportShell report("Player Fielding");
  report.SetVariant("Shortstop");
  for (const char* name : {"Player Fielding, Shortstop.html", "Player Fielding, Shortstop 2.html"}) {
    ASSERT_EQ(OfferReportFile(report, "html"), folder.filePath(name));
    EXPECT_TRUE(QFile(folder.filePath(name)).open(QFile::WriteOnly));
  }
}

}  // namespace
}  // namespace reports
