#pragma once

#include <functional>

#include <QLabel>
#include <QTimer>

#include "editor/drafts/Draft.h"

namespace editor {

// Counts a person's turn down and shows the time left. At the limit it takes back the boxes and menus that are open for
// the turn, and then lets the draft act.
class TTurnClock final : public QLabel {
  Q_OBJECT

public:
  // `getTurn` gives the draft while the turn lasts; `isInFront` tells whether the user is working in the turn's window.
  TTurnClock(std::function<TDraft*()> getTurn, std::function<bool()> isInFront);

  void BeginTurn();
  void ShowTime();     // nothing when no count-down runs
  void Timer1Timer();  // a second has passed

signals:
  void SecondPassed(int secondsLeft);

private:
  std::optional<int> GetSecondsLeft() const;
  void ActAtLimit();

  std::function<TDraft*()> FGetTurn;
  std::function<bool()> FIsInFront;
  QTimer FTimer1;
};

}  // namespace editor
