#include "editor/app/drafts/TurnClock.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDrag>
#include <QMessageBox>

#include "editor/drafts/DraftTexts.h"

namespace editor {

namespace {

// Closes the topmost menu, box or dialog; a question is answered No. False: none was open.
bool TakeBackTopmost() {
  if (QWidget* menu = QApplication::activePopupWidget()) return menu->close();
  auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
  if (!dialog) return false;
  const auto* box = qobject_cast<QMessageBox*>(dialog);
  if (QAbstractButton* no = box ? box->button(QMessageBox::No) : nullptr) {
    no->click();
  } else {
    dialog->reject();
  }
  return true;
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
