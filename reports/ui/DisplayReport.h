#pragma once

#include <functional>
#include <optional>

#include <QLabel>
#include <QMenu>

#include "reports/ui/ReportPrinter.h"
#include "reports/ui/ReportView.h"

namespace reports {

// The window that shows a report, prints and saves it, and builds it again when the data have changed. It stands alone,
// or in another window's area for several documents.
class TDisplayReportForm : public QWidget {
  Q_OBJECT

public:
  // Builds the report, at first and whenever it is out of date. Without a report the window closes.
  using TCreateReport = std::function<std::optional<TReportShell>()>;

  struct ROptions {
    QString MenuCaption;  // of the command that opens it
    int HelpContext = 0;
  };

  // The printer outlives the window.
  TDisplayReportForm(TCreateReport create, TReportPrinter& printer, const ROptions& options);

  // Shows it as a window of its own, at the corner of another one and as large as the report and the screen allow.
  void OpenAt(const QWidget* owner);

  const QString& GetMenuCaption() const { return FOptions.MenuCaption; }
  void SetReportFont(const QFont& font) { FView->SetReportFont(font); }
  void RecreateReport();
  void ScrollToEnd();

signals:
  void Closed();  // at once, also while the window can't be deleted yet

protected:
  void closeEvent(QCloseEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;

private:
  void DeleteWhenUnused();
  void BuildMenu();
  void AddCommand(const QString& caption, const QKeySequence& key, const std::function<void()>& run);

  TCreateReport FCreateReport;
  TReportPrinter& FPrinter;
  ROptions FOptions;
  QLabel* FTitle;
  TReportView* FView;
  QMenu* FAuxMenu;
};

// Writes the report as a page for a browser, to a file that the user names.
void AskToSaveReport(const TReportShell& report, QWidget* parent);

}  // namespace reports
