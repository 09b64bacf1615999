#pragma once

#include <map>
#include <memory>

#include "desktop/DlgBBCommon.h"
#include "desktop/ManagerChooser.h"
#include "dialogs/lineups/BattingOrderListBox.h"
#include "dialogs/lineups/LineupDialogOptions.h"
#include "dialogs/lineups/LineupHints.h"
#include "dialogs/lineups/RosterListBox.h"
#include "engine/game/LineupCard.h"

class QAction;
class QMenu;

namespace dialogs {

// The lineup manager: batting order, positions and bench of one team, and who manages it. It edits a copy of the card
// that it is given, and asks it whether a command is possible. Each dialog that derives from it offers some of the
// commands. The card outlives it.
class TDlgLineupCommonForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // After OK. It lives as long as the dialog.
  const engine::TLineupCard& GetResultCard();

  void accept() override;

protected:
  static constexpr const char* NotNamed = "(Not Named)";  // a lineup that can't be saved yet

  TDlgLineupCommonForm(const engine::TLineupCard& card, RLineupDialogOptions options, QWidget* parent);

  virtual void ResetDialog();  // takes all changes back
  virtual bool ValidateLineup();
  virtual RLineupHint GetHint() const = 0;                         // stands below the menu bar
  virtual std::string GetSlotStatusText(int) const { return ""; }  // beside the player in the batting order

  // Whether the user may give the command now. Its menu item says what it would do.
  virtual bool UpdateCommand(int command, QAction& item);
  bool IsEnabled(int command) const;
  virtual void RunCommand(int command);  // does nothing while the command is disabled
  // What it means to drag a player of the roster onto a slot.
  virtual int GetDropCommand() const { return engine::LineupCommand::Announce; }
  virtual bool CanDropOnSlot(const TBoard& source, int slot);
  virtual void DropOnSlot(const TBoard& source, int slot);

  QVBoxLayout* GetSide() { return FSide; }  // the column on the right, for a dialog's own controls
  void AddLastButtons();                    // OK and Cancel, at the foot of that column
  desktop::TManagerChooser& GetManagers() { return *FManagers; }
  QPushButton& GetOKButton() { return *FOK; }
  QPushButton& GetCancelButton() { return *FCancel; }
  void ShowCommands(bool on, std::initializer_list<int> commands);
  void HideFatigueMenu();
  void SetReadOnly();
  void ShowLineupState(bool on) { FBattingOrder->ShowState(on); }  // the mark for "changed"
  void SetChanged(bool on);
  bool IsChanged() const { return FIsChanged; }
  void SetLineupName(const std::string& name);
  const std::string& GetLineupName() const { return FLineupName; }

  engine::TLineupCard& GetCard() { return *FCard; }
  const engine::TLineupCard& GetCard() const { return *FCard; }
  const RLineupDialogOptions& GetOptions() const { return FOptions; }
  bool IsAllowed(int command, int slot, storage::TRosterIndex player) const;
  bool IsRoster(const TBoard& board) const;
  int GetSelectedSlotNumber() const;                // 0: none is selected, or the dialog is read-only
  storage::TRosterIndex GetSelectedPlayer() const;  // of the roster; may be none

  void AssignSlot(int slot, storage::TRosterIndex player, storage::TPosition position);
  void AnnounceSelected(int command, int slot);  // the roster's selected player takes the slot
  void MovePitcherToSlot(int slot);
  void SelectFirstOpenSlot();
  virtual void FinishChange();  // marks the card as changed, and shows it
  void LoadLineupList();        // shows the card as it is now
  void RefreshCommands();
  void ShowOptionsMenu(const TBoard& board);
  bool AskToGiveUpDH();
  void RequestReport(TReportRequest report, storage::TRosterIndex player = storage::TRosterIndex::None) const;

private:
  enum class TMenu { Lineup, Edit, Fatigue, Reports, Help };
  struct RCommand;
  static const RCommand Commands[];

  void BuildHintBand();
  void BuildBoards();
  void BuildMenus();
  void BuildHelpMenu(QMenu& menu);
  void ConnectBoards();
  void ConnectDrops();
  void FillRosterLists();
  storage::TRosterIndex GetSelectedSlotPlayer() const;  // may be none
  void InsertAtSelected();
  void ToggleBench();
  void ClearSelectedSlot();
  void DeleteSelectedSlot();
  void SwapWithSelected(int slot);
  void ToggleFatigue();
  void ShowPositionMenu(int slot, engine::TPositionSet positions);
  void ShowSwapMenu(int slot);

  const engine::TLineupCard& FGivenCard;
  RLineupDialogOptions FOptions;
  std::unique_ptr<engine::TLineupCard> FCard;  // the copy that is edited
  bool FIsReadOnly = false;
  bool FIsChanged = false;
  std::string FLineupName;

  std::map<int, QAction*> FActions;  // by command
  QMenu* FFatigueMenu = nullptr;
  QLabel* FHint = nullptr;
  QVBoxLayout* FSide;
  desktop::TManagerChooser* FManagers;
  QPushButton* FOK;
  QPushButton* FCancel;
  TBattingOrderListBox* FBattingOrder;
  TRosterPlayersListBox* FPlayers;
  TRosterPitchersListBox* FPitchers;
};

}  // namespace dialogs
