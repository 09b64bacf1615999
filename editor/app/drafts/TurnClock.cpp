#include "editor/app/drafts/TurnClock.h"

#include <QApplication>
#include <QDrag>

#include "editor/drafts/DraftTexts.h"

namespace editor {

namespace {

// Closes the topmost menu, box or dialog as Esc does. False: none was open, or the dialog has unsaved work and asks
// about that. The question is taken back, too, and the dialog stays open.
bool TakeBackTopmost() {
  QWidget* topmost = QApplication::activePopupWidget();
  if (!topmost) topmost = QApplication::activeModalWidget();
  QTimer question;
  question.setSingleShot(true);  // one that refuses to close waits for its answer
  question.callOnTimeout([topmost] {
    if (QWidget* box = QApplication::activeModalWidget(); box && box != topmost) box->close();
  });
  question.start(0);
  return topmost && topmost->close();
}

}  // namespace

TTurnClock::TTurnClock(std::function<TDraft*()> getTurn, std::function<bool()> isInFront)
    : FGetTurn(std::move(getTurn)), FIsInFront(std::move(isInFront)) {
  setObjectName("band");
  FTimer1.setTimerType(Qt::PreciseTimer);
  connect(&FTimer1, &QTimer::timeout, this, &TTurnClock::Timer1Timer);
  hide();
}

std::optional<int> TTurnClock::GetSecondsLeft() const {
  const TDraft* draft = FGetTurn();
  return draft ? draft->GetSecondsLeft() : std::nullopt;
}

void TTurnClock::BeginTurn() {
  FTimer1.start(std::chrono::seconds(1));
  ShowTime();
}

void TTurnClock::ShowTime() {
  constexpr int Hurry = 10;
  const std::optional<int> seconds = GetSecondsLeft();
  if (seconds.value_or(0) == 0) FTimer1.stop();
  setVisible(seconds.has_value());
  setText(seconds ? QString::fromStdString(DescribeTimeLeft(*seconds)) : "");
  setStyleSheet(seconds <= Hurry ? "background: #a32b2c" : "");
}

void TTurnClock::Timer1Timer() {
  if (GetSecondsLeft().value_or(0) == 0) return ShowTime();
  FGetTurn()->CountSecond();
  ShowTime();
  emit SecondPassed(*GetSecondsLeft());
  ActAtLimit();
}

// After closing a box it comes back through the event loop, so that the box's command ends before the draft acts. A
// dialog of another window stays open.
void TTurnClock::ActAtLimit() {
  if (GetSecondsLeft() != 0) return;
  if (FIsInFront() && TakeBackTopmost()) return QTimer::singleShot(0, this, &TTurnClock::ActAtLimit);
  QDrag::cancel();
  FGetTurn()->ActAtTimeLimit();
}

}  // namespace editor
