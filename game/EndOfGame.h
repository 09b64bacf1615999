#pragma once

#include "game/GameProgram.h"
#include "game/GameReportDesk.h"
#include "game/GameRunner.h"
#include "game/LeagueGames.h"
#include "game/SaveStatistics.h"
#include "game/dialogs/DlgEndOfGame.h"

namespace game {

// What is done when a game is over: the user is asked, or his options say it for all games of a series. All that it is
// given outlives it.
class TEndOfGame final : public QObject {
public:
  TEndOfGame(TGameProgram& program, TGameRunner& runner, TGameReportDesk& reports, TLeagueGames& league,
             TStatisticsSaver& statistics, QWidget& window);

  void HandleGameOver();
  void ShowOptions();

private:
  bool OutputUnattended();
  void SetPausing(bool isPausing);
  void AskSpectator(const REndOfGameActions& actions);

  TGameProgram& FProgram;
  TGameRunner& FRunner;
  TGameReportDesk& FReports;
  TLeagueGames& FLeague;
  TStatisticsSaver& FStatistics;
  QWidget& FWindow;
  bool FHasToAsk = false;
  bool FPausesOnce = false;  // against the option, which is set again after the command
  bool FIsRecorded = false;  // the league program has the last game
};

}  // namespace game
