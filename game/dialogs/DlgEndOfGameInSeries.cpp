#include "game/dialogs/DlgEndOfGameInSeries.h"

namespace game {

namespace {

// The league program takes a league game's statistics.
REndOfGameActions WithoutStatistics(REndOfGameActions actions) {
  actions.CanSaveStatistics = nullptr;
  return actions;
}

}  // namespace

TDlgEndOfGameInSeriesForm::TDlgEndOfGameInSeriesForm(const storage::RSeriesOptions& options, REndOfGameActions actions,
                                                     bool isLeagueSpectator, QWidget* parent)
    : TDlgEndOfGameForm(options, isLeagueSpectator ? WithoutStatistics(std::move(actions)) : std::move(actions),
                        {"Print To Fi&le Boxscore", "Pri&nt To File Script", "&Do and Resume"}, parent),
      FPause(new QCheckBox(isLeagueSpectator ? tr("&Pause at start/end of game") : tr("&Pause Between Games"))) {
  SetHelpTopic(49102);
  setWindowTitle(tr("End Of Game In Series"));
  ShowResult("");
  FPause->setChecked(isLeagueSpectator || options.PauseBetweenGames);
  GetBody()->addWidget(FPause);
  connect(AddButton(tr("Cancel Seri&es")), &QPushButton::clicked, this, [this] { done(CancelSeries); });
  connect(AddButton(tr("&Resume")), &QPushButton::clicked, this, [this] { done(Accepted); });
  AddCancelButton();
}

}  // namespace game
