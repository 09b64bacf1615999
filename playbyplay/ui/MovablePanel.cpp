#include "playbyplay/ui/MovablePanel.h"

#include <algorithm>

#include <QMouseEvent>

namespace playbyplay {

QPoint KeepInside(const QPoint& corner, const QSize& part, const QSize& whole) {
  return {std::max(0, std::min(whole.width() - part.width(), corner.x())),
          std::max(0, std::min(whole.height() - part.height(), corner.y()))};
}

void TMovablePanel::SetPosition(const QPoint& corner) {
  move(KeepInside(corner, size(), parentWidget()->size()));
}

void TMovablePanel::mousePressEvent(QMouseEvent* event) {
  const bool isGrip = event->button() == Qt::LeftButton && event->modifiers() == Qt::ControlModifier;
  const std::optional<QRect> moved = isGrip ? GetMovedRect() : std::nullopt;
  if (FFrame || !moved) return QWidget::mousePressEvent(event);
  FGrip = mapToParent(event->pos()) - moved->topLeft();
  FFrame = new QRubberBand(QRubberBand::Rectangle, parentWidget());
  FFrame->setGeometry(*moved);
  FFrame->show();
}

void TMovablePanel::mouseMoveEvent(QMouseEvent* event) {
  if (!FFrame) return QWidget::mouseMoveEvent(event);
  FFrame->move(mapToParent(event->pos()) - FGrip);
}

void TMovablePanel::mouseReleaseEvent(QMouseEvent* event) {
  if (!FFrame || event->button() != Qt::LeftButton) return QWidget::mouseReleaseEvent(event);
  const QRect place = FFrame->geometry();
  delete FFrame;
  MoveTo(place);
  emit EndMove(place);
}

}  // namespace playbyplay
