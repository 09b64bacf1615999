#include "playbyplay/ui/MovablePanel.h"

#include <algorithm>

#include <QMouseEvent>

namespace playbyplay {

void TMovablePanel::SetPosition(const QPoint& corner) {
  const QSize room = parentWidget()->size() - size();
  move(std::clamp(corner.x(), 0, std::max(0, room.width())), std::clamp(corner.y(), 0, std::max(0, room.height())));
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
