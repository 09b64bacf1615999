#include "playbyplay/ui/PlayButton.h"

#include <algorithm>

#include <QLinearGradient>
#include <QMouseEvent>
#include <QPainter>

#include "desktop/ScreenScale.h"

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

// A toggle has a second picture for when it is on. An answer to a play has one for each option, then again for the
// options' second captions.
std::size_t GetPictureIndex(const engine::RCommandAnswer& answer) {
  if (answer.Meaning == engine::TMeaning::SwitchedOn) return 1;
  const auto option = static_cast<std::size_t>(answer.Decision.Option);
  return answer.Decision.HasSecondCaption ? engine::PlayOptionCount + option : option;
}

}  // namespace

bool ChangesButtons(engine::TGameEvent event) {
  using enum engine::TGameEvent;
  return event == BlockStarted || event == CommandDone || event == DefenseChange || event == OffenseChange;
}

TPlayButton::TPlayButton(TCommand command, const std::vector<const char*>& pictures, QWidget* parent)
    : QAbstractButton(parent), FCommand(command), FPictures(pictures) {
  setFocusPolicy(Qt::NoFocus);  // the space bar has another meaning in a game
}

void TPlayButton::ShowState(const engine::RCommandAnswer& answer) {
  setEnabled(answer.Enabled);
  if (answer.Enabled) FState = std::min(GetPictureIndex(answer), FPictures.size() - 1);
  update();
}

QSize TPlayButton::GetSize(const QWidget& window) {
  return (window.width() < 1600 ? QSize(104, 36) : QSize(120, 42)) * desktop::GetScreenScale();
}

// A disabled one of Qt's keeps the mouse to itself; here the user can still move or hide the panel with it.
bool TPlayButton::event(QEvent* event) {
  return isEnabled() ? QAbstractButton::event(event) : QWidget::event(event);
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
  QIcon& icon = FIcons[FState];
  if (icon.isNull() && FPictures[FState]) icon = QIcon(QString(":/playbyplay/buttons/%1.svg").arg(FPictures[FState]));
  icon.paint(&painter, rect());
}

// With Ctrl the user moves the panel below.
void TPlayButton::mousePressEvent(QMouseEvent* event) {
  event->modifiers() == Qt::ControlModifier ? event->ignore() : QAbstractButton::mousePressEvent(event);
}

}  // namespace playbyplay
