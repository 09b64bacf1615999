#pragma once

#include "game/dialogs/DlgEndOfGame.h"

namespace game {

// The end-of-game dialog between the games of a series, or of a league that the user watches.
class TDlgEndOfGameInSeriesForm final : public TDlgEndOfGameForm {
  Q_OBJECT

public:
  static constexpr int CancelSeries = 3;  // a result of the dialog

  TDlgEndOfGameInSeriesForm(const storage::RSeriesOptions& options, REndOfGameActions actions, bool isLeagueSpectator,
                            QWidget* parent = nullptr);

  bool IsPausing() const { return FPause->isChecked(); }  // from now on after each game

private:
  QCheckBox* FPause;
};

}  // namespace game
