#include "reports/ui/ReportPrinter.h"

#include <algorithm>
#include <stdexcept>

#include <QDir>
#include <QMessageBox>
#include <QPageSetupDialog>
#include <QPainter>
#include <QPrintDialog>
#include <QPrintEngine>
#include <QPrinterInfo>
#include <QScopeGuard>
#include <QTemporaryFile>

#include "desktop/Fonts.h"
#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "desktop/WaitCursor.h"
#include "platform/Files.h"
#include "reports/ReportPages.h"
#include "reports/ui/ReportFiles.h"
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

void PaintPages(const TReportShell& report, QPrinter& printer, const RPrintOptions& options) {
  const double scale = GetScale(report, printer, options.Font);
  const TReportPages pages = MakePages(report, printer, options.Font, scale);
  const int last = options.ToPage > 0 ? std::min(options.ToPage, pages.GetPageCount()) : pages.GetPageCount();
  if (last < options.FromPage) throw std::runtime_error("There is no room on this paper.");

  printer.setDocName(desktop::ToQString(report.GetTitle()));
  QPainter painter;
  const auto check = [&](bool isDone) {
    if (!isDone) throw std::runtime_error("Unknown error printing " + printer.printerName().toStdString());
  };
  check(painter.begin(&printer));
  painter.scale(scale, scale);
  TReportPainter canvas(painter, options.Font);
  for (int page = options.FromPage; page <= last; ++page) {
    if (page > options.FromPage) check(printer.newPage());
    pages.PrintPage(canvas, page, options.PrintInColor);
  }
  check(painter.end() && printer.printerState() != QPrinter::Error);
}

// Unlike QPrinter::setOutputFileName, this doesn't change from a printer to PDF.
void NameOutputFile(QPrinter& printer, const QString& file) {
  printer.printEngine()->setProperty(QPrintEngine::PPK_OutputFileName, file);
}

}  // namespace

storage::RFontDescriptor CompletePrintFont(storage::RFontDescriptor font) {
  constexpr int UsualSize = 9;
  if (font.Size <= 0) font.Size = UsualSize;
  return font;
}

int CountPages(const TReportShell& report, const QPrinter& printer, const QFont& font) {
  return MakePages(report, printer, font, GetScale(report, printer, font)).GetPageCount();
}

// Qt doesn't tell when a file couldn't be written. So it writes a draft, which is checked and then saved.
void PrintPages(const TReportShell& report, QPrinter& printer, const RPrintOptions& options) {
  const QString file = printer.outputFileName();
  if (file.isEmpty()) return PaintPages(report, printer, options);
  const std::runtime_error noRoom("There is no room for a temporary file in " + QDir::tempPath().toStdString() + ".");
  QTemporaryFile draft;
  if (!draft.open()) throw noRoom;
  NameOutputFile(printer, draft.fileName());
  const QScopeGuard restore([&] { NameOutputFile(printer, file); });
  PaintPages(report, printer, options);
  const QByteArray pdf = draft.readAll();
  if (!pdf.trimmed().endsWith("%%EOF")) throw noRoom;
  platform::SaveFile(file.toStdString(), platform::TBytes(pdf.begin(), pdf.end()));
}

TReportPrinter::TReportPrinter() {
  SetPrinterFontDescriptor({});
}

QPrinter& TReportPrinter::GetPrinter() {
  if (!FPrinter) FPrinter.emplace(QPrinter::HighResolution).setResolution(Resolution);
  return *FPrinter;
}

void TReportPrinter::SetPrinterFontDescriptor(const storage::RFontDescriptor& font) {
  FOptions.Font = desktop::ApplyFontDescriptor(CompletePrintFont(font));
}

void TReportPrinter::SetUp(QWidget* parent) {
  QPageSetupDialog dialog(&GetPrinter(), parent);
  desktop::SetHelpTopic(dialog, PrintingTopic);
  dialog.exec();
}

bool TReportPrinter::PrintReport(const TReportShell& report, QWidget* parent) {
  const QString title = desktop::ToQString(report.GetTitle());
  QMessageBox::information(parent, QObject::tr("Ready To Print"), title);

  QPrinter& printer = GetPrinter();
  NameOutputFile(printer, OfferReportFile(report, "pdf"));
  QPrintDialog dialog(&printer, parent);
  desktop::SetHelpTopic(dialog, PrintingTopic);
  const int pages = CountPages(report, printer, FOptions.Font);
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
  PrintPages(report, printer, options);
  if (!printer.outputFileName().isEmpty()) RememberReportFile(printer.outputFileName());
  return true;
}

bool TReportPrinter::HasUsualPrinter() {
  return !QPrinterInfo::defaultPrinter().isNull();
}

void TReportPrinter::PrintUnattended(const TReportShell& report) {
  const QPrinterInfo usual = QPrinterInfo::defaultPrinter();
  if (usual.isNull()) throw std::runtime_error("There is no printer.");
  QPrinter printer(usual, QPrinter::HighResolution);
  printer.setResolution(Resolution);
  PrintPages(report, printer, FOptions);
}

}  // namespace reports
