#pragma once

#include "dialogs/lineups/DlgLineupSelectOrDrop.h"

namespace league {

// A team's lineup and manager for one game of the schedule. Nobody's condition on that day is known yet.
class TDlgLineupForGameForm final : public dialogs::TDlgLineupSelectOrDropForm {
  Q_OBJECT

public:
  static constexpr int Drop = 3;  // the dialog's result when the game is to have the team's usual ones again

  TDlgLineupForGameForm(const engine::TLineupCard& card, dialogs::RLineupDialogOptions options, bool canDrop,
                        QWidget* parent = nullptr);

private:
  std::string GetSlotStatusText(int) const override { return ""; }
  bool UpdateCommand(int command, QAction& item) override;
};

}  // namespace league
