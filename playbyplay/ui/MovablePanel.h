#pragma once

#include <optional>

#include <QPointer>
#include <QRubberBand>
#include <QWidget>

#include "engine/game/Events.h"

namespace playbyplay {

// The corner of a part that stays inside the whole. One that doesn't fit begins at the left and top.
QPoint KeepInside(const QPoint& corner, const QSize& part, const QSize& whole);

// A part of the game window. It hears what happens in the game, and the user moves it with Ctrl and the left mouse
// button: a frame follows the mouse until he lets go.
class TMovablePanel : public QWidget, public engine::TGameObserver {
  Q_OBJECT

public:
  using QWidget::QWidget;

  void SetPosition(const QPoint& corner);  // or as near as it stays inside the window

signals:
  void EndMove(const QRect& place);  // where the frame was let go

protected:
  // What moves: the panel, or the group that it belongs to. Nothing: it stays where it is.
  virtual std::optional<QRect> GetMovedRect() const { return geometry(); }
  virtual void MoveTo(const QRect& place) { SetPosition(place.topLeft()); }

  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;

private:
  QPointer<QRubberBand> FFrame;  // while he moves it; the window owns it
  QPoint FGrip;                  // from the frame's corner to the mouse
};

}  // namespace playbyplay
