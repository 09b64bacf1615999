#pragma once

#include <optional>

#include <QFont>
#include <QPrinter>

#include "reports/ReportShell.h"
#include "storage/settings/Fonts.h"

namespace reports {

constexpr int PrintingTopic = 49422;  // of the help

struct RPrintOptions {
  QFont Font;
  bool PrintInColor = false;
  int FromPage = 1, ToPage = 0;  // 0: to the last
};

// The printer font of the settings, which may be missing: paper has smaller letters than the screen.
storage::RFontDescriptor CompletePrintFont(storage::RFontDescriptor font);

// A report that is wider than the paper comes out smaller. A PDF file is written whole, or it throws.
int CountPages(const TReportShell& report, const QPrinter& printer, const QFont& font);
void PrintPages(const TReportShell& report, QPrinter& printer, const RPrintOptions& options);

// Where a program's reports are printed. It remembers the printer and the paper that the user chose; `main` owns it.
class TReportPrinter {
public:
  TReportPrinter();

  void SetPrinterFontDescriptor(const storage::RFontDescriptor& font);
  void SetPrintInColor(bool inColor) { FOptions.PrintInColor = inColor; }

  void SetUp(QWidget* parent);                                    // asks for the paper
  bool PrintReport(const TReportShell& report, QWidget* parent);  // asks for printer and pages; false: cancelled

  // Everything on the usual printer, without a question. Throws when there is none.
  void PrintUnattended(const TReportShell& report);
  static bool HasUsualPrinter();

private:
  QPrinter& GetPrinter();

  std::optional<QPrinter> FPrinter;  // not before it is needed: making it asks the print service
  RPrintOptions FOptions;
};

}  // namespace reports
