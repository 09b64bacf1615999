#pragma once

#include "game/GameProgram.h"
#include "game/GameRunner.h"
#include "game/ReportDesk.h"

namespace game {

// What is done when a game is over: the user is asked, or his options say it for all games of a series. All that it is
// given outlives it.
class TEndOfGame final : public QObject {
public:
  TEndOfGame(TGameProgram& program, TGameRunner& runner, TReportDesk& reports, QWidget& window);

  void HandleGameOver();
  void ShowOptions();

private:
  void OutputUnattended();

  TGameProgram& FProgram;
  TGameRunner& FRunner;
  TReportDesk& FReports;
  QWidget& FWindow;
  bool FHasToAsk = false;
};

}  // namespace game
