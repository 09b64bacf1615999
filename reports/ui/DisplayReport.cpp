#include "reports/ui/DisplayReport.h"

#include <QCloseEvent>
#include <QFileDialog>
#include <QPushButton>
#include <QScreen>
#include <QScrollBar>
#include <QStyle>
#include <QThread>
#include <QTimer>
#include <QVBoxLayout>

#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "desktop/WaitCursor.h"
#include "reports/ReportHtml.h"

namespace reports {

TDisplayReportForm::TDisplayReportForm(TCreateReport create, TReportPrinter& printer, const ROptions& options)
    : FCreateReport(std::move(create)),
      FPrinter(printer),
      FOptions(options),
      FTitle(new QLabel),
      FView(new TReportView),
      FAuxMenu(new QMenu(this)) {
  setAttribute(Qt::WA_QuitOnClose, false);
  BuildMenu();

  auto* head = new QFrame;
  head->setObjectName("head");
  FTitle->setObjectName("title");
  auto* menu = new QPushButton(tr("&Report"));
  menu->setMenu(FAuxMenu);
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
  AddCommand(tr("Print &Setup"), {}, [this] { FPrinter.SetUp(this); });
  // Both work on a copy: while they ask, the game may go on and the report be built again.
  AddCommand(tr("&Print"), {}, [this] { FPrinter.PrintReport(TReportShell(FView->GetReport()), this); });
  AddCommand(tr("Print to &File"), {}, [this] { AskToSaveReport(TReportShell(FView->GetReport()), this); });
  FAuxMenu->addSeparator();
  AddCommand(tr("Help Index"), QKeySequence("Shift+F1"), [] { desktop::ShowHelpIndex(); });
  AddCommand(tr("Help Topic"), QKeySequence("F1"), [this] { desktop::ShowHelpTopic(FOptions.HelpContext); });
  FAuxMenu->addSeparator();
  AddCommand(tr("&Close"), QKeySequence("Alt+F4"), [this] { close(); });
}

void TDisplayReportForm::AddCommand(const QString& caption, const QKeySequence& key, const std::function<void()>& run) {
  QAction* action = FAuxMenu->addAction(caption, run);
  action->setShortcut(key);
  action->setShortcutContext(Qt::WidgetWithChildrenShortcut);
  addAction(action);  // the key works while the menu is closed, too
}

void TDisplayReportForm::RecreateReport() {
  const desktop::TWaitCursor wait;
  std::optional<TReportShell> report = FCreateReport();
  if (!report) {
    close();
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
  const QScreen* screen = owner ? owner->screen() : this->screen();
  const QRect room = screen->availableGeometry();
  const QPoint corner = owner && !owner->isMinimized() ? owner->geometry().topLeft() : room.topLeft();
  const QSize frame = owner ? owner->frameSize() - owner->size() : QSize(0, 0);  // this window's will be the same
  const QSize free = QSize(room.right() + 1 - corner.x(), room.bottom() + 1 - corner.y()) - frame;
  const QSize most = free.boundedTo(maximumSize());
  QSize size = layout()->sizeHint();
  if (size.height() > most.height()) size.rwidth() += style()->pixelMetric(QStyle::PM_ScrollBarExtent);
  move(corner);
  resize(size.boundedTo(most));
  show();
}

void AskToSaveReport(const TReportShell& report, QWidget* parent) {
  QFileDialog dialog(parent, QObject::tr("Print to File"), {}, QObject::tr("HTML files (*.html)"));
  dialog.setAcceptMode(QFileDialog::AcceptSave);
  dialog.setDefaultSuffix("html");
  if (dialog.exec() != QDialog::Accepted) return;
  SaveReportAsHTML(report, dialog.selectedFiles().first().toStdString());
}

void TDisplayReportForm::closeEvent(QCloseEvent* event) {
  event->accept();
  emit Closed();
  DeleteWhenUnused();
}

// The game may close a report while its menu or a dialog of its own is open. These still need it, so it goes when the
// program is back in its first loop.
void TDisplayReportForm::DeleteWhenUnused() {
  if (thread()->loopLevel() <= 1) {
    deleteLater();
  } else {
    QTimer::singleShot(100, this, &TDisplayReportForm::DeleteWhenUnused);
  }
}

void TDisplayReportForm::contextMenuEvent(QContextMenuEvent* event) {
  FAuxMenu->popup(event->globalPos());
}

}  // namespace reports
