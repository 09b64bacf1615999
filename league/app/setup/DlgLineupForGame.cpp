#include "league/app/setup/DlgLineupForGame.h"

namespace league {

TDlgLineupForGameForm::TDlgLineupForGameForm(const engine::TLineupCard& card, dialogs::RLineupDialogOptions options,
                                             bool canDrop, QWidget* parent)
    : TDlgLineupSelectOrDropForm(card, std::move(options), parent) {
  HideFatigueMenu();
  GetWhoButton().setEnabled(false);
  if (canDrop) {
    auto* drop = new QPushButton(tr("&Use Team Defaults"));
    drop->setAutoDefault(false);
    connect(drop, &QPushButton::clicked, this, [this] { done(Drop); });
    GetSide()->insertWidget(GetSide()->indexOf(&GetSavedLineups()) + 1, drop);
  }
  RefreshCommands();
}

bool TDlgLineupForGameForm::UpdateCommand(int command, QAction& item) {
  return command != engine::LineupCommand::TeamCondition && TDlgLineupSelectOrDropForm::UpdateCommand(command, item);
}

}  // namespace league
