#include "frame/ChildBorder.h"

#include <QCloseEvent>
#include <QMdiArea>
#include <QMenu>
#include <QStyle>

namespace frame {

TChildBorder::TChildBorder(std::unique_ptr<TChildWindow> child, std::string key)
    : FChild(child.release()), FKey(std::move(key)) {
  setWidget(FChild);
  for (QAction* item : systemMenu()->actions()) item->setShortcuts(QList<QKeySequence>());  // the keys are the frame's
  systemMenu()->addAction(tr("Nex&t") + "\tAlt+F6", this, [this] { mdiArea()->activateNextSubWindow(); });
}

int TChildBorder::GetTitleHeight() const {
  return contentsMargins().top();
}

QSize TChildBorder::GetWholeSize(QSize area) const {
  constexpr int LeastWidth = 360;  // for the title
  const int bar = style()->pixelMetric(QStyle::PM_ScrollBarExtent);
  const QSize whole = FChild->sizeHint().grownBy(contentsMargins());
  return (whole + QSize(bar, whole.width() > area.width() ? bar : 0))
      .expandedTo(minimumSizeHint())
      .expandedTo({LeastWidth, 0});
}

// Qt leaves the keyboard with the border when it activates a window whose content has it already.
void TChildBorder::focusInEvent(QFocusEvent* event) {
  QMdiSubWindow::focusInEvent(event);
  QWidget* content = FChild->focusWidget() ? FChild->focusWidget() : FChild->focusProxy();
  if (content && content->isVisible()) content->setFocus();
}

void TChildBorder::closeEvent(QCloseEvent* event) {
  event->ignore();
  if (FChild->CanClose()) FChild->close();
}

}  // namespace frame
