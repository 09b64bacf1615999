#include "reports/ui/ReportPrinter.h"

#include <algorithm>
#include <stdexcept>

#include <QMessageBox>
#include <QPageSetupDialog>
#include <QPainter>
#include <QPrintDialog>
#include <QPrinterInfo>

#include "desktop/Fonts.h"
#include "desktop/Text.h"
#include "desktop/WaitCursor.h"
#include "reports/ReportPages.h"
#include "reports/ui/ReportPainter.h"

namespace reports {

namespace {

constexpr int Resolution = 600;  // whatever the printer's: pages always break at the same lines

TReportPages MakePages(const TReportShell& report, const QPrinter& printer, const QFont& font, double scale) {
  const QSizeF page = printer.pageRect(QPrinter::DevicePixel).size() / scale;
  return {report, TFontMeasure(font, printer), static_cast<int>(page.width()), static_cast<int>(page.height())};
}

double GetScale(const TReportShell& report, const QPrinter& printer, const QFont& font) {
  const double room = printer.pageRect(QPrinter::DevicePixel).width();
  return std::min(1.0, room / MakePages(report, printer, font, 1).GetWidth());
}

}  // namespace

int CountPages(const TReportShell& report, const QPrinter& printer, const QFont& font) {
  return MakePages(report, printer, font, GetScale(report, printer, font)).GetPageCount();
}

void PrintPages(const TReportShell& report, QPrinter& printer, const RPrintOptions& options) {
  const double scale = GetScale(report, printer, options.Font);
  const TReportPages pages = MakePages(report, printer, options.Font, scale);
  const int last = options.ToPage > 0 ? std::min(options.ToPage, pages.GetPageCount()) : pages.GetPageCount();
  if (last < options.FromPage) throw std::runtime_error("There is no room on this paper.");

  printer.setDocName(desktop::ToQString(report.GetTitle()));
  QPainter painter;
  if (!painter.begin(&printer))
    throw std::runtime_error("Unknown error printing " + printer.printerName().toStdString());
  painter.scale(scale, scale);
  TReportPainter canvas(painter, options.Font);
  for (int page = options.FromPage; page <= last; ++page) {
    if (page > options.FromPage) printer.newPage();
    pages.PrintPage(canvas, page, options.InColor);
  }
}

TReportPrinter::TReportPrinter() : FPrinter(QPrinter::HighResolution), FOptions{desktop::ApplyFontDescriptor({})} {
  FPrinter.setResolution(Resolution);
}

void TReportPrinter::SetUp(QWidget* parent) {
  QPageSetupDialog(&FPrinter, parent).exec();
}

bool TReportPrinter::PrintReport(const TReportShell& report, QWidget* parent) {
  const QString title = desktop::ToQString(report.GetTitle());
  QMessageBox::information(parent, QObject::tr("Ready To Print"), title);

  FPrinter.setDocName(title);  // the dialog names a file after it
  QPrintDialog dialog(&FPrinter, parent);
  const int pages = CountPages(report, FPrinter, FOptions.Font);
  dialog.setOptions(QPrintDialog::PrintToFile | QPrintDialog::PrintPageRange);
  dialog.setMinMax(1, pages);
  dialog.setFromTo(1, pages);
  if (dialog.exec() != QDialog::Accepted) return false;

  const desktop::TWaitCursor wait;
  RPrintOptions options = FOptions;
  if (dialog.printRange() == QPrintDialog::PageRange) {
    options.FromPage = dialog.fromPage();
    options.ToPage = dialog.toPage();
  }
  PrintPages(report, FPrinter, options);
  return true;
}

void TReportPrinter::PrintUnattended(const TReportShell& report) {
  const QPrinterInfo usual = QPrinterInfo::defaultPrinter();
  if (usual.isNull()) throw std::runtime_error("There is no printer.");
  QPrinter printer(usual, QPrinter::HighResolution);
  printer.setResolution(Resolution);
  PrintPages(report, printer, FOptions);
}

}  // namespace reports
