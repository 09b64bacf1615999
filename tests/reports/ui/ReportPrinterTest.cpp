#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "desktop/Fonts.h"
#include "reports/ui/ReportPrinter.h"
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

}  // namespace
}  // namespace reports
