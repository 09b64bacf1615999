#include "game/dialogs/DlgDisplay.h"

namespace game {

TDlgDisplayForm::TDlgDisplayForm(const storage::RDisplayOptions& options, QWidget* parent)
    : TOptionsForm(tr("Display Options"), HelpTopic, options, parent) {
  AddGroup(tr("Scoreboard"));
  AddCheckBox(tr("Scoreboard &Animation"), FOptions.Animation);
  AddCheckBox(tr("Scoreboard &Outcome Text"), FOptions.OutcomeText);
  AddCheckBox(tr("Do NOT Display Auto-Manager Dynamic Decisions"), FOptions.NoAutoDecisions);
  AddCheckBox(tr("Scoreboard &Lineups"), FOptions.ShowSBLineups);
  AddGroup(tr("Game Window"));
  AddCheckBox(tr("Decision &Panel"), FOptions.ShowButtons);
  AddCheckBox(tr("Pitcher and Batter &Game Statistics"), FOptions.ShowStats);
  AddCheckBox(tr("Sho&w Splash Screen at Startup"), FOptions.SplashScreen);
  AddCheckBox(tr("Start &Baseball Maximized"), FOptions.RunMaximized);
  AddSaveButtons();
}

}  // namespace game
