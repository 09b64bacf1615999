#pragma once

#include <chrono>

#include <QElapsedTimer>
#include <QTimer>

#include "engine/game/Events.h"
#include "playbyplay/ui/PlayButton.h"

namespace engine {
class TBaseballEngine;
}  // namespace engine

namespace playbyplay {

// What a side can do while a play waits for its answer, and the time that is left to decide. When it runs out the bar
// gives the default answer. The clock runs while the bar is shown, but not while a dialog lies over it: nobody can
// answer then. The game outlives the bar.
class TSpeedBarDecisions final : public QWidget, public engine::TGameObserver {
  Q_OBJECT

public:
  enum class TKind { Defense, Offense };

  TSpeedBarDecisions(const engine::TBaseballEngine& game, TKind kind, TQueryCommand query, QWidget* parent = nullptr);

  void Handle(const engine::RGameEvent& event) override;
  void setVisible(bool visible) override;

  void ClockTick(std::chrono::milliseconds elapsed);

  QSize sizeHint() const override;

signals:
  void CommandChosen(engine::TCommand command);

protected:
  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;

private:
  void RefreshButtons();
  void StartClock();
  void PaintClock(QPainter& painter, QRect box) const;
  int GetSecondsLeft() const { return static_cast<int>(std::chrono::ceil<std::chrono::seconds>(FTimeLeft).count()); }

  const engine::TBaseballEngine& FGame;
  TQueryCommand FQuery;
  engine::TCommand FDefaultAnswer;
  std::vector<TPlayButton*> FButtons;
  std::chrono::milliseconds FTimeLeft{};
  QTimer FTicks;
  QElapsedTimer FSinceTick;  // a tick may be late: the window has other things to do
};

}  // namespace playbyplay
