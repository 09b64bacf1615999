#include "dialogs/lineups/DlgLineupEditor.h"

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "storage/teams/Organization.h"

namespace dialogs {

namespace Command = engine::LineupCommand;

TDlgLineupEditorForm::TDlgLineupEditorForm(const engine::TLineupCard& card, RLineupDialogOptions options,
                                           QWidget* parent)
    : TDlgLineupSelectOrDropForm(card, std::move(options), parent) {
  SetHelpContext(49002);
  setWindowTitle(tr("Edit Lineups for %1").arg(desktop::ToQString(card.GetTeam()->GetFullName())));
  GetOKButton().hide();
  GetCancelButton().setText(tr("&Close"));
  GetManagers().hide();
  GetWhoButton().hide();
  ShowCommands(false, {Command::ResetChanges});
  ShowCommands(true, {Command::DHRules});
  connect(&GetSavedLineups(), &TBoard::EnterPressed, this, [this] { RunCommand(Command::Load); });
  RefreshCommands();
}

RLineupHint TDlgLineupEditorForm::GetHint() const {
  return GetEditorHint(GetCard(), HasSavedLineups());
}

void TDlgLineupEditorForm::reject() {
  if (ValidateLineup()) TDlgLineupSelectOrDropForm::reject();
}

bool TDlgLineupEditorForm::ValidateLineup() {
  return !IsChanged() ||
         !desktop::TMessageBoxes(this).Ask("Warning",
                                           "The currently displayed lineup has been changed and NOT saved.  Select YES "
                                           "to ALLOW SAVING before exiting.");
}

// The lineup may be for other rules than those of the next game.
void TDlgLineupEditorForm::RunCommand(int command) {
  if (command != Command::DHRules) return TDlgLineupSelectOrDropForm::RunCommand(command);
  storage::TRules rules;
  rules.DesignatedHitter = !GetCard().IsDHInEffect();
  GetCard().SetRules(rules);
  LoadLineupList();
}

bool TDlgLineupEditorForm::CanDropOnSlot(const TBoard& source, int slot) {
  return &source != &GetSavedLineups() && TDlgLineupSelectOrDropForm::CanDropOnSlot(source, slot);
}

}  // namespace dialogs
