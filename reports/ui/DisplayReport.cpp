#include "reports/ui/DisplayReport.h"

#include <QCloseEvent>
#include <QPushButton>
#include <QScreen>
#include <QScrollBar>
#include <QStyle>
#include <QVBoxLayout>

#include "desktop/DeleteWhenUnused.h"
#include "desktop/HelpWindow.h"
#include "desktop/SaveDialog.h"
#include "desktop/Text.h"
#include "desktop/WaitCursor.h"
#include "reports/ReportHtml.h"
#include "reports/ui/ReportFiles.h"

namespace reports {

TDisplayReportForm::TDisplayReportForm(TCreateReport create, TReportPrinter& printer, const ROptions& options)
    : FCreateReport(std::move(create)),
      FPrinter(printer),
      FOptions(options),
      FTitle(new QLabel),
      FView(new TReportView),
      FAuxMenu(new QMenu(this)) {
  setAttribute(Qt::WA_QuitOnClose, false);
  desktop::SetHelpTopic(*this, FOptions.HelpTopic);
  BuildMenu();

  auto* head = new QFrame;
  head->setObjectName("head");
  FTitle->setObjectName("title");
  FTitle->setWordWrap(true);  // where the screen is too narrow for two long names
  auto* menu = new QPushButton(tr("&Report"));
  menu->setMenu(FAuxMenu);
  menu->setFocusPolicy(Qt::NoFocus);  // the keys scroll the report
  auto* band = new QHBoxLayout(head);
  band->setContentsMargins(18, 8, 12, 8);
  band->addWidget(FTitle, 1);
  band->addWidget(menu);
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setSpacing(0);
  layout->addWidget(head);
  layout->addWidget(FView, 1);
  setFocusProxy(FView);
  FView->setFocus();
  RecreateReport();
}

void TDisplayReportForm::BuildMenu() {
  AddCommand(TItem::PrintSetup, tr("Print &Setup"), {}, [this] { FPrinter.SetUp(this); });
  // Printing and saving work on a copy: while they ask, the game may go on and the report be built again.
  AddCommand(TItem::Print, tr("&Print"), {}, [this] { FPrinter.PrintReport(TReportShell(FView->GetReport()), this); });
  AddCommand(TItem::SaveToFile, tr("Print to &File"), {}, [this] { SaveAs(); });
  FAuxMenu->addSeparator();
  AddCommand(TItem::HelpIndex, tr("Help Index"), QKeySequence("Shift+F1"), [] { desktop::ShowHelpIndex(); });
  AddCommand(TItem::HelpTopic, tr("Help Topic"), QKeySequence("F1"), [this] { desktop::ShowHelpOn(*this); });
  FLastSeparator = FAuxMenu->addSeparator();
  AddCommand(TItem::Close, tr("&Close"), QKeySequence("Alt+F4"), [this] { close(); });
}

void TDisplayReportForm::AddCommand(TItem item, const QString& caption, const QKeySequence& key,
                                    const std::function<void()>& run) {
  QAction* action = FAuxMenu->addAction(caption, run);
  action->setShortcut(key);
  action->setAutoRepeat(false);
  action->setShortcutContext(Qt::WidgetWithChildrenShortcut);
  addAction(action);  // the key works while the menu is closed, too
  FItems[item] = action;
}

QAction* TDisplayReportForm::AddItem(const QString& caption, const std::function<void()>& run) {
  auto* action = new QAction(caption, FAuxMenu);
  connect(action, &QAction::triggered, this, run);
  FAuxMenu->insertAction(FLastSeparator, action);
  return action;
}

// The frame has the keys now. The menu still shows them, and they act here only while it is open.
void TDisplayReportForm::Embed() {
  FTitle->parentWidget()->hide();
  GetItem(TItem::Close).setShortcut(QKeySequence("Ctrl+F4"));
  for (QAction* action : actions()) {
    action->setShortcutContext(Qt::WidgetShortcut);
    removeAction(action);
  }
}

std::optional<std::filesystem::path> TDisplayReportForm::SaveAs() {
  return AskToSaveReport(TReportShell(GetReport()), this, FSaveFolder);
}

void TDisplayReportForm::RecreateReport() {
  const desktop::TWaitCursor wait;
  std::optional<TReportShell> report = FCreateReport();
  const bool hadReport = std::exchange(FHasReport, report.has_value());
  if (!report) {
    if (hadReport) close();
    return;
  }
  const QString title = desktop::ToQString(report->GetTitle());
  setWindowTitle(title);
  FTitle->setText(title);
  FView->SetReport(std::move(*report));
}

void TDisplayReportForm::ScrollToEnd() {
  FView->verticalScrollBar()->setValue(FView->verticalScrollBar()->maximum());
}

void TDisplayReportForm::OpenAt(const QWidget* owner) {
  setWindowFlag(Qt::WindowStaysOnTopHint);
  const QRect room = (owner ? owner->screen() : screen())->availableGeometry();
  PlaceAtOwner(owner, room);
  FitToReport(owner, room);
  show();
}

void TDisplayReportForm::PlaceAtOwner(const QWidget* owner, const QRect& room) {
  move(owner && !owner->isMinimized() ? owner->geometry().topLeft() : room.topLeft());
}

void TDisplayReportForm::FitToReport(const QWidget* owner, const QRect& room) {
  const QSize frame = owner ? owner->frameSize() - owner->size() : QSize(0, 0);  // this window's will be the same
  const QSize most = (QRect(pos(), room.bottomRight()).size() - frame).boundedTo(maximumSize());
  QSize size = layout()->sizeHint();
  FTitle->ensurePolished();
  const int besideTitle = FTitle->parentWidget()->sizeHint().width() - FTitle->sizeHint().width();
  size.setWidth(std::max(size.width(), FTitle->fontMetrics().horizontalAdvance(FTitle->text()) + 1 + besideTitle));
  if (size.height() > most.height()) size.rwidth() += style()->pixelMetric(QStyle::PM_ScrollBarExtent);
  resize(size.boundedTo(most));
}

std::optional<std::filesystem::path> AskToSaveReport(const TReportShell& report, QWidget* parent,
                                                     const std::filesystem::path& folder) {
  const QString proposal = OfferReportFile(report, "html", QString::fromStdString(folder.string()));
  const auto file = desktop::AskWhereToSave(QObject::tr("Print to File"), {QObject::tr("HTML files"), "html"}, proposal,
                                            PrintingTopic, parent);
  if (!file) return std::nullopt;
  SaveReportAsHTML(report, *file);
  RememberReportFile(QString::fromStdString(file->string()));
  return file;
}

void TDisplayReportForm::closeEvent(QCloseEvent* event) {
  event->accept();
  emit Closed();
  if (isWindow()) desktop::DeleteWhenUnused(*this);
}

void TDisplayReportForm::contextMenuEvent(QContextMenuEvent* event) {
  FAuxMenu->popup(event->globalPos());
}

}  // namespace reports
