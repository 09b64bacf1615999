#pragma once

#include "editor/app/drafts/TurnClock.h"
#include "editor/app/windows/PlayerEditWindow.h"
#include "editor/drafts/PersonsTurn.h"

namespace editor {

// One team's roster: batters and pitchers, on request its farm team, and the pool below them. In a draft a person has
// his turn here.
class TTeamEditWindow final : public TPlayerEditWindow {
  Q_OBJECT

public:
  TTeamEditWindow(TEditorFrame& frame, TTeam& team);

  int GetHelpTopic() const override { return help::Roster; }
  QString GetHelpCaption() const override { return tr("&Edit Roster"); }
  QSize sizeHint() const override;

  void ShowFarm(bool isShown);
  void ReceivePlayers(const tCopyObject& object) override;  // one player comes onto the team
  bool CanClose() override;                                 // closing it ends a waiver turn

protected:
  void Refill() override;
  void WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) override;
  void WMComponentChange(TComponentChange change, TBBComponent& component) override;
  void WMDRDraftPlayer(TTeam& team) override;
  void closeEvent(QCloseEvent* event) override;
  bool focusNextPrevChild(bool isForward) override;
  const TPlayerGrid& GetActiveGrid() const override { return *FActiveGrid; }
  TTeam* GetFocusedTeam() const override;
  TPaperTable::TDrop GetPoolDrop(const TPaperTable& source, const tCopyObject& object) override;

private:
  struct RRoster {
    RRoster(TPaperTable& view, TCDSPlayerList::TKind kind) : Players(kind), Grid(view, Players) {}
    TCDSPlayerList Players;
    TPlayerGrid Grid;
  };

  TTeam* GetFarmTeam() const { return FTeam.HasFarm() ? FTeam.GetPartner() : nullptr; }
  bool IsFarmShown() const { return !FFarm.Grid.GetView().isHidden(); }
  bool IsInDraft() const { return !IsClosed() && GetFrame().FindDraft(FTeam.GetOrganization()); }
  bool IsOnAffiliate(const TPlayer& player) const;

  void LayOut();
  void AddJumpMenu();
  void AddEditMenu();
  TPaperTable::TDrop GetRosterDrop(TTeam& target, const TPaperTable& source, const tCopyObject& object);
  void Transfer(TTeam& target, const tCopyObject& object);
  bool CanAcquire() const;
  void Acquire();
  void Drop();
  void NewRoster();

  // The turn.
  TPersonsTurn GetPersonsTurn() const { return {*GetTurn(), GetEditing()}; }
  bool CheckPickIsLeft() const { return !GetTurn() || GetPersonsTurn().CheckPickIsLeft(); }
  void AddClock();
  void AddTurnCommands();
  void ShowTurn();
  void AssignGM();
  void SuggestPick();
  void InputFuturePick();

  TTeam& FTeam;
  RRoster FBatters, FPitchers, FFarm;
  QAction* FFarmJump = nullptr;
  const TPlayerGrid* FActiveGrid = &FBatters.Grid;
  TTurnClock* FClock = nullptr;
  QLabel* FTurnBand = MakeBand();    // what the person is to do
  const TPlayer* FNewest = nullptr;  // whose row is to become the current one
};

}  // namespace editor
