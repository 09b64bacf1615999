#include "reports/ui/ReportView.h"

#include <QKeyEvent>
#include <QPaintEvent>
#include <QScrollBar>

#include "desktop/Colors.h"
#include "desktop/Fonts.h"
#include "reports/ui/ReportPainter.h"

namespace reports {

TReportView::TReportView(QWidget* parent) : QAbstractScrollArea(parent) {
  setFrameShape(NoFrame);
  setFont(desktop::ApplyFontDescriptor({}));
  SetReport(TReportShell());
}

void TReportView::SetReport(TReportShell report) {
  FLayout.reset();
  FReport = std::make_unique<const TReportShell>(std::move(report));
  LayoutReport();
}

void TReportView::SetReportFont(const QFont& font) {
  if (font == this->font()) return;
  setFont(font);
  LayoutReport();
}

void TReportView::LayoutReport() {
  const TFontMeasure measure(font(), *viewport());
  FLayout = std::make_unique<const TReportLayout>(*FReport, measure);
  horizontalScrollBar()->setSingleStep(2 * fontMetrics().horizontalAdvance(' '));
  verticalScrollBar()->setSingleStep(GetLineHeight(measure));
  UpdateScrollBars();
  updateGeometry();
  viewport()->update();
}

QSize TReportView::GetReportSize() const {
  const TReportShell::RMargins& margins = FReport->GetMargins();
  return {FLayout->GetWidth() + 2 * margins.X, FLayout->GetHeight() + 2 * margins.Y};
}

// A bar on one side takes room from the other.
void TReportView::UpdateScrollBars() {
  const QSize report = GetReportSize();
  QSize room = maximumViewportSize();
  const int barWidth = verticalScrollBar()->sizeHint().width(), barHeight = horizontalScrollBar()->sizeHint().height();
  const bool isHigher = room.height() < report.height();
  const bool isWider = room.width() - (isHigher ? barWidth : 0) < report.width();
  if (isWider) room.rheight() -= barHeight;
  if (room.height() < report.height()) room.rwidth() -= barWidth;
  horizontalScrollBar()->setRange(0, report.width() - room.width());
  horizontalScrollBar()->setPageStep(room.width());
  verticalScrollBar()->setRange(0, report.height() - room.height());
  verticalScrollBar()->setPageStep(room.height());
}

void TReportView::resizeEvent(QResizeEvent*) {
  UpdateScrollBars();
}

void TReportView::paintEvent(QPaintEvent* event) {
  QPainter painter(viewport());
  painter.fillRect(event->rect(), desktop::ToQColor(FReport->GetBackgroundColor()));
  const int top = verticalScrollBar()->value() - FReport->GetMargins().Y;
  painter.translate(FReport->GetMargins().X - horizontalScrollBar()->value(), -top);
  TReportPainter canvas(painter, font());
  FLayout->Paint(canvas, event->rect().top() + top, event->rect().bottom() + 1 + top);
}

void TReportView::keyPressEvent(QKeyEvent* event) {
  constexpr int Far = 10;  // steps
  QScrollBar *across = horizontalScrollBar(), *down = verticalScrollBar();
  const auto move = [](QScrollBar* bar, int steps) { bar->setValue(bar->value() + steps * bar->singleStep()); };
  const bool toEnd = event->modifiers() & Qt::ShiftModifier;
  const int steps = event->modifiers() & Qt::ControlModifier ? Far : 1;
  switch (event->key()) {
    case Qt::Key_PageUp: return move(down, -Far);
    case Qt::Key_PageDown: return move(down, Far);
    case Qt::Key_Up: return move(down, -1);
    case Qt::Key_Down: return move(down, 1);
    case Qt::Key_Home: return down->setValue(0);
    case Qt::Key_End: return down->setValue(down->maximum());
    case Qt::Key_Left: return toEnd ? across->setValue(0) : move(across, -steps);
    case Qt::Key_Right: return toEnd ? across->setValue(across->maximum()) : move(across, steps);
    default: QAbstractScrollArea::keyPressEvent(event);
  }
}

}  // namespace reports
