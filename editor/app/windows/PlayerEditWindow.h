#pragma once

#include <optional>
#include <string>
#include <vector>

#include <QHBoxLayout>
#include <QSplitter>

#include "editor/app/common/CommonEditForm.h"
#include "editor/app/windows/PlayerGrid.h"
#include "editor/leagues/Rosters.h"
#include "editor/players/PlayerPool.h"

namespace editor {

// The players of a data disk as one organization sees them: sorted, filtered, kept as named lists, edited and copied.
// A team's window has the same pool below its rosters.
class TPlayerEditWindow : public TCommonEditForm {
  Q_OBJECT

public:
  TPlayerEditWindow(TEditorFrame& frame, TOrganization& organization);

  const TPlayer* GetCurrentPlayer() const override { return GetActiveGrid().GetCurrentPlayer(); }
  int GetHelpTopic() const override { return help::PlayerLists; }
  QString GetHelpCaption() const override { return tr("&Player Lists"); }

  const TDraftCDS& GetPool() const { return FPool; }
  virtual void ReceivePlayers(const tCopyObject& object);  // copies those of another disk
  bool CanClose() override { return OfferToSaveList(); }

protected:
  TPlayerEditWindow(TEditorFrame& frame, TTeam& team);  // without menus, and not yet filled

  void Refill() override;
  void WMSavedListChanged(TDataDisk& disk, const std::string& name, const void* sender) override;
  void FiltersSwitched(bool on) override;

  // The one that had the keyboard last, and the roster that it shows.
  virtual const TPlayerGrid& GetActiveGrid() const { return FPoolGrid; }
  virtual TTeam* GetFocusedTeam() const { return nullptr; }
  bool IsPoolActive() const { return &GetActiveGrid() == &FPoolGrid; }
  tCopyObject MakeCopyObject() const;
  virtual TPaperTable::TDrop GetPoolDrop(const TPaperTable& source, const tCopyObject& object);
  void SetUpGrid(TPlayerGrid& grid);  // its keys and its drags

  void AddPlayerCommands();  // of the Edit menu
  void AddListMenu();
  void AddFilterMenu();
  void AddDraftMenu();
  std::string GetCurrentName() const;

  // In rating mode the team's scout, or else the window's, rates the pool at every Refill.
  void SetRatingMode(bool on);  // and ranks it

  // In draft pool mode the list holds those who can be picked, and follows the picks until the draft ends.
  void ShowDraftPool();     // nothing without a draft
  TDraft* GetTurn() const;  // the draft, while a person has his turn for this window's team
  bool IsTurnTimed() const;
  void AddEndDraft();
  TRosterMoves GetMoves() const;  // in a turn they are picks and cuts

  void AddToPopUp(QMenu& popUp, const TPaperTable& table) override;
  void ShowPool();
  void ChangeOrder(const std::function<void()>& change);  // and shows the pool from its first row

  TDraftCDS FPool;
  TPlayerGrid FPoolGrid;
  QSplitter* FPanels;        // from top to bottom; the pool is the last
  QHBoxLayout* FPoolHeader;  // the band, and what stands beside it
  QLabel* FPoolBand;

private:
  void SetUp();
  void AddSortMenu();
  void AddGridlinesMenu();

  const tUserScout& GetScout() const;
  void RatePlayers();
  void ChooseScout();
  std::vector<const TPlayer*> CollectDraftPool() const;
  void FollowDraft();

  void EditPlayer();
  void FindPlayer(const std::string& start);
  void RemovePlayers();
  void ShowWeightedPitchingAverage();
  bool OfferToSaveList();  // false: the user wants to keep what he has removed players from
  void ReplaceList(const std::function<void()>& change);
  void NewList();
  std::optional<std::string> ChooseList(bool toDelete);
  void LoadList();
  void SaveList(std::string name);
  void SaveListAs();
  void DeleteList();
  void TellOfList(const std::string& name, const void* sender);

  RPlayerSearch FSearch;
  bool FListIsEdited = false;
  std::size_t FKnownPlayers;                              // of the disk; those that come later join the pool
  int FScout = DefaultProfileNumber;                      // his number, in a window without a team
  std::optional<std::vector<const TPlayer*>> FDraftPool;  // as last seen; none outside draft pool mode
  bool FColumnLines = false, FRowLines = false;
};

}  // namespace editor
