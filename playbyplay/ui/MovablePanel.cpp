#include "playbyplay/ui/MovablePanel.h"

#include <QMouseEvent>

namespace playbyplay {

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
