#include "playbyplay/ui/SpeedBarDecisions.h"

#include <algorithm>

#include <QApplication>
#include <QPainter>

#include "desktop/Colors.h"
#include "engine/game/Engine.h"

namespace playbyplay {

using engine::TCommand;
using engine::TGameEvent;
using engine::TGameState;
using std::chrono::milliseconds;

namespace {

constexpr int ButtonCount = 4, DecisionRows = ButtonCount + 1;
constexpr milliseconds LeastTime(10000);
constexpr storage::TColor ClockColor = storage::MakeColor(242, 194, 87);

// By the state of a button's command. A command that no decision offers has no picture.
const std::vector<const char*> DefensePictures = {
    "BTNTHROWNONE",  "BTNTHROWTOFIRST", "BTNTHROWTOSECOND",  "BTNTHROWTOTHIRD",  "BTNTHROWHOME",
    "BTNCUTOFFNONE", nullptr,           "BTNCUTOFFTOSECOND", "BTNCUTOFFTOTHIRD", "BTNTHROWHOME"};
const std::vector<const char*> OffensePictures = {"BTNSTOP",       nullptr,        "BTNRUNTOSECOND", "BTNRUNTOTHIRD",
                                                  "BTNRUNHOME",    "BTNSTEALNONE", nullptr,          "BTNSTEALSECOND",
                                                  "BTNSTEALTHIRD", "BTNSTEALHOME"};

}  // namespace

TSpeedBarDecisions::TSpeedBarDecisions(const engine::TBaseballEngine& game, TKind kind, TQueryCommand query,
                                       QWidget* parent)
    : QWidget(parent),
      FGame(game),
      FQuery(std::move(query)),
      FDefaultAnswer(kind == TKind::Defense ? TCommand::DefenseDefault : TCommand::OffenseDefault) {
  const auto& pictures = kind == TKind::Defense ? DefensePictures : OffensePictures;
  for (int i = 1; i <= ButtonCount; ++i) {
    auto* button = new TPlayButton(FDefaultAnswer + i, pictures, this);
    connect(button, &TPlayButton::clicked, this, [this, command = button->GetCommand()] {
      if (FQuery(command)) emit CommandChosen(command);
    });
    FButtons.push_back(button);
  }
  FTicks.setInterval(100);
  connect(&FTicks, &QTimer::timeout, this, [this] {
    const milliseconds elapsed(FSinceTick.restart());
    if (!QApplication::activeModalWidget()) ClockTick(elapsed);
  });
  hide();
}

void TSpeedBarDecisions::Handle(const engine::RGameEvent& event) {
  if (ChangesButtons(event.Kind) && !isHidden()) RefreshButtons();
}

void TSpeedBarDecisions::setVisible(bool visible) {
  const bool wasHidden = isHidden();
  if (visible) RefreshButtons();
  if (visible && wasHidden) StartClock();
  if (!visible) FTicks.stop();
  QWidget::setVisible(visible);
}

void TSpeedBarDecisions::RefreshButtons() {
  for (TPlayButton* button : FButtons) {
    const engine::RCommandAnswer answer = FQuery(button->GetCommand());
    button->ShowState(answer);
    button->setVisible(answer.Enabled);
  }
}

void TSpeedBarDecisions::StartClock() {
  if (FGame.GetState() != TGameState::DefenseAnswers && FGame.GetState() != TGameState::OffenseAnswers) return;
  FTimeLeft = std::max(LeastTime, milliseconds(FGame.GetRules().SkillLevel));
  FSinceTick.start();
  FTicks.start();
}

void TSpeedBarDecisions::ClockTick(milliseconds elapsed) {
  if (!FTicks.isActive()) return;
  FTimeLeft -= elapsed;
  update();
  if (FTimeLeft > milliseconds(0)) return;
  hide();
  emit CommandChosen(FDefaultAnswer);
}

QSize TSpeedBarDecisions::sizeHint() const {
  const QSize button = TPlayButton::GetSize(*window());
  return {button.width(), DecisionRows * button.height()};
}

void TSpeedBarDecisions::resizeEvent(QResizeEvent*) {
  const int row = height() / DecisionRows;
  for (int i = 0; i < ButtonCount; ++i)
    FButtons[static_cast<std::size_t>(i)]->setGeometry(0, (i + 1) * row, width(), row);
}

// The clock stands above the buttons.
void TSpeedBarDecisions::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  PaintClock(painter, {0, 0, width(), height() / DecisionRows});
}

void TSpeedBarDecisions::PaintClock(QPainter& painter, QRect box) const {
  constexpr int Rings = 8;
  for (int ring = 0; ring < Rings; ++ring) {
    painter.fillRect(box, desktop::ToQColor(storage::ScaleColor(100 * ring / Rings, ClockColor)));
    box.adjust(1, 1, -1, -1);
  }
  painter.fillRect(box, desktop::ToQColor(ClockColor));
  if (!FTicks.isActive()) return;
  QFont font("Roboto Condensed");
  font.setBold(true);
  font.setPixelSize(box.height() - 2);
  painter.setFont(font);
  painter.setPen(QColor(16, 34, 28));
  painter.drawText(box, Qt::AlignRight | Qt::AlignVCenter, QString(" %1 ").arg(GetSecondsLeft()));
}

}  // namespace playbyplay
