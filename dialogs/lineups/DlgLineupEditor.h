#pragma once

#include "dialogs/lineups/DlgLineupSelectOrDrop.h"

namespace dialogs {

// Makes and changes a team's saved lineups. It has no result: everything saved is already on the disk.
class TDlgLineupEditorForm final : public TDlgLineupSelectOrDropForm {
  Q_OBJECT

public:
  TDlgLineupEditorForm(const engine::TLineupCard& card, RLineupDialogOptions options, QWidget* parent = nullptr);

  void reject() override;

private:
  bool ValidateLineup() override;
  RLineupHint GetHint() const override;
  void RunCommand(int command) override;
  void FinishChange() override;
  void SwitchDHRules();
  int GetDropCommand() const override { return engine::LineupCommand::Drop; }
  bool CanDropOnSlot(const TBoard& source, int slot) override;

  std::optional<storage::TLineup> FWhole;  // the order that the card was fitted from when the rules were switched
};

}  // namespace dialogs
