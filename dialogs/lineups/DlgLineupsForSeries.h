#pragma once

#include <array>
#include <memory>

#include "desktop/DlgBBCommon.h"
#include "desktop/ManagerChooser.h"
#include "dialogs/lineups/LineupCollectionListBox.h"
#include "dialogs/lineups/LineupDialogOptions.h"
#include "dialogs/lineups/RosterListBox.h"
#include "engine/game/Engine.h"

namespace dialogs {

// Who manages a team in a series, who pitches its games, and who bats against right- and left-handers. The card
// outlives the dialog.
class TDlgLineupsForSeriesForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // `present` is what the team has now.
  TDlgLineupsForSeriesForm(const engine::TLineupCard& card, engine::RSeriesLineups present,
                           RLineupDialogOptions options, QWidget* parent = nullptr);

  // After OK. The card lives as long as the dialog.
  const engine::TLineupCard& GetResultCard();
  engine::RSeriesLineups GetResultLineups() const;

  void accept() override;

private:
  void BuildBoards();
  QWidget* AddList(TLineupCollectionListBox& list, const QString& addCaption, const QString& dropCaption);
  void ConnectBoards();
  void ResetDialog();
  void ShowNeeds();
  void LoadSeriesLists(const engine::RSeriesLineups& lineups);  // and the saved lineups that they may hold

  bool CanAdd(const TLineupCollectionListBox& list, const TBoard& source) const;
  void Add(TLineupCollectionListBox& list, const TBoard& source);  // what is selected there, before the selected line
  void AddPitcherToRotation();
  void DropFromList(TLineupCollectionListBox& list);
  void OpenEntry();  // of the rotation
  void EditLineups();
  void ShowOptionsMenu(const TBoard& board);
  void RequestPlayerStats(storage::TRosterIndex player) const;

  const engine::TLineupCard& FGivenCard;
  engine::RSeriesLineups FPresent;
  RLineupDialogOptions FOptions;
  std::unique_ptr<engine::TLineupCard> FCard;  // the copy that is edited

  TLineupCollectionListBox* FRotation;
  TLineupCollectionListBox* FVsRight;
  TLineupCollectionListBox* FVsLeft;
  TLineupCollectionListBox* FSavedLineups;
  TRosterPitchersListBox* FPitchers;
  desktop::TManagerChooser* FManagers;
};

}  // namespace dialogs
