#pragma once

#include "editor/app/windows/PlayerEditWindow.h"
#include "editor/leagues/Rosters.h"

namespace editor {

// One team's roster: batters and pitchers, on request its farm team, and the pool below them.
class TTeamEditWindow final : public TPlayerEditWindow {
  Q_OBJECT

public:
  TTeamEditWindow(TEditorFrame& frame, TTeam& team);

  int GetHelpContext() const override { return help::Roster; }
  QString GetHelpCaption() const override { return tr("&Edit Roster"); }

  void ShowFarm(bool isShown);
  void ReceivePlayers(const tCopyObject& object) override;  // one player comes onto the team

protected:
  void Refill() override;
  void WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) override;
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
  bool IsOnAffiliate(const TPlayer& player) const;
  TRosterMoves GetMoves() const { return TRosterMoves(GetEditing()); }

  void LayOut();
  void AddJumpMenu();
  void AddEditMenu();
  TPaperTable::TDrop GetRosterDrop(TTeam& target, const TPaperTable& source, const tCopyObject& object);
  void Transfer(TTeam& target, const tCopyObject& object);
  bool CanAcquire() const;
  void Acquire();
  void Drop();
  void NewRoster();

  TTeam& FTeam;
  RRoster FBatters, FPitchers, FFarm;
  const TPlayerGrid* FActiveGrid = &FBatters.Grid;
  const TPlayer* FNewest = nullptr;  // whose row is to become the current one
};

}  // namespace editor
