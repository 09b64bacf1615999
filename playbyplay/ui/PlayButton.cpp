#include "playbyplay/ui/PlayButton.h"

#include <algorithm>

#include <QLinearGradient>
#include <QMouseEvent>
#include <QPainter>

namespace playbyplay {

using engine::TCommand;

namespace {

struct RPlate {
  QColor Top, Bottom, Line;
};

// The pitch and the swing are what a game goes on with.
RPlate GetPlate(TCommand command) {
  if (command == TCommand::Pitch || command == TCommand::HitAway) return {"#3f8f66", "#2b6e4c", "#8fd0a8"};
  return {"#27463b", "#1b342b", "#53776a"};
}

}  // namespace

bool ChangesButtons(engine::TGameEvent event) {
  using enum engine::TGameEvent;
  return event == BlockStarted || event == CommandDone || event == DefenseChange || event == OffenseChange;
}

TPlayButton::TPlayButton(TCommand command, const std::vector<const char*>& pictures, QWidget* parent)
    : QAbstractButton(parent), FCommand(command) {
  for (const char* picture : pictures)
    FPictures.push_back(picture ? QIcon(QString(":/playbyplay/buttons/%1.svg").arg(picture)) : QIcon());
  setFocusPolicy(Qt::NoFocus);  // the space bar has another meaning in a game
}

void TPlayButton::ShowState(const engine::RCommandAnswer& answer) {
  setEnabled(answer.Enabled);
  if (answer.Enabled) FState = std::min(static_cast<std::size_t>(std::max(0, answer.Word)), FPictures.size() - 1);
  update();
}

QSize TPlayButton::GetSize(const QWidget& window) {
  return window.width() < 1600 ? QSize(104, 36) : QSize(120, 42);
}

void TPlayButton::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.setRenderHint(QPainter::Antialiasing);
  RPlate plate = GetPlate(FCommand);
  if (!isEnabled()) {
    plate = {"#10221c", "#10221c", "#10221c"};
    painter.setOpacity(0.75);
  }
  const int light = !isEnabled() ? 100 : isDown() ? 88 : underMouse() ? 112 : 100;
  QLinearGradient ground(0, 0, 0, height());
  ground.setColorAt(0, plate.Top.lighter(light));
  ground.setColorAt(1, plate.Bottom.lighter(light));
  painter.setPen(plate.Line);
  painter.setBrush(ground);
  painter.drawRoundedRect(QRectF(rect()).adjusted(2.5, 2.5, -2.5, -2.5), 5, 5);
  if (!isEnabled()) painter.setOpacity(0.38);
  FPictures[FState].paint(&painter, rect());
}

// A button that can't be pressed leaves the mouse to the panel below.
bool TPlayButton::event(QEvent* event) {
  return isEnabled() ? QAbstractButton::event(event) : QWidget::event(event);
}

// With Ctrl the user moves that panel.
void TPlayButton::mousePressEvent(QMouseEvent* event) {
  event->modifiers() == Qt::ControlModifier ? event->ignore() : QAbstractButton::mousePressEvent(event);
}

}  // namespace playbyplay
