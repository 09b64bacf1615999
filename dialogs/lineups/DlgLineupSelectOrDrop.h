#pragma once

#include "dialogs/lineups/DlgLineupCommon.h"
#include "dialogs/lineups/LineupCollectionListBox.h"

namespace dialogs {

// The lineup that a team starts a game with. It can be one of the team's saved lineups; these are changed here, too,
// and written at once.
class TDlgLineupSelectOrDropForm : public TDlgLineupCommonForm {
  Q_OBJECT

public:
  TDlgLineupSelectOrDropForm(const engine::TLineupCard& card, RLineupDialogOptions options, QWidget* parent = nullptr);

  void reject() override;  // a changed lineup goes only after a question

protected:
  void ResetDialog() override;
  RLineupHint GetHint() const override;
  std::string GetSlotStatusText(int slot) const override;
  bool UpdateCommand(int command, QAction& item) override;
  void RunCommand(int command) override;
  bool CanDropOnSlot(const TBoard& source, int slot) override;
  void DropOnSlot(const TBoard& source, int slot) override;

  TLineupCollectionListBox& GetSavedLineups() { return *FSavedLineups; }
  bool HasSavedLineups() const { return !FSavedLineups->GetLineups().empty(); }
  QPushButton& GetWhoButton() { return *FWho; }
  std::string GetSavingObstacle() const;  // for the hint: why no lineup can be saved now, and what to do

private:
  const platform::RProgram* FindOtherProgram() const;  // that this one gives way to
  bool CanSave() const;
  bool CanDelete() const;
  bool OfferToSave(const QString& caption);  // false: what has been changed isn't to be replaced
  void LoadSelected();
  bool SaveAs();
  bool SaveLineup(const std::string& name);
  void DeleteSelected();
  bool ChangeLineups(const std::function<void(storage::TLineupCollection&)>& change);
  void RefreshSavedLineups();

  QPushButton* FWho;
  TLineupCollectionListBox* FSavedLineups;
};

}  // namespace dialogs
