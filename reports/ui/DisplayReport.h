#pragma once

#include <filesystem>
#include <functional>
#include <map>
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
    int HelpTopic = 0;
  };

  enum class TItem { PrintSetup, Print, SaveToFile, HelpIndex, HelpTopic, Close };  // of its menu

  // The printer outlives the window.
  TDisplayReportForm(TCreateReport create, TReportPrinter& printer, const ROptions& options);

  // Shows it as a window of its own, at the corner of another one and as large as the report and the screen allow.
  void OpenAt(const QWidget* owner);

  // Makes it part of another window, which shows the title, has the keys for help and closing, and deletes it.
  void Embed();

  // A program may word the menu's items differently, hide them, and add its own above the last separator.
  QMenu& GetAuxMenu() { return *FAuxMenu; }
  QAction& GetItem(TItem item) { return *FItems.at(item); }
  QAction* AddItem(const QString& caption, const std::function<void()>& run);

  void SetSaveFolder(std::filesystem::path folder) { FSaveFolder = std::move(folder); }  // where saving starts
  std::optional<std::filesystem::path> SaveAs();                                         // none: cancelled

  bool HasReport() const { return FHasReport; }  // without one it is not to be shown
  const TReportShell& GetReport() const { return FView->GetReport(); }
  int GetHelpTopic() const { return FOptions.HelpTopic; }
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
  void PlaceAtOwner(const QWidget* owner, const QRect& room);
  void FitToReport(const QWidget* owner, const QRect& room);
  void BuildMenu();
  void AddCommand(TItem item, const QString& caption, const QKeySequence& key, const std::function<void()>& run);

  TCreateReport FCreateReport;
  TReportPrinter& FPrinter;
  ROptions FOptions;
  QLabel* FTitle;
  TReportView* FView;
  QMenu* FAuxMenu;
  std::map<TItem, QAction*> FItems;
  QAction* FLastSeparator = nullptr;
  std::filesystem::path FSaveFolder;
  bool FHasReport = false;
};

// Writes the report as a page for a browser, to a file that the user names. None: he has cancelled.
std::optional<std::filesystem::path> AskToSaveReport(const TReportShell& report, QWidget* parent,
                                                     const std::filesystem::path& folder = {});

}  // namespace reports
