#include "editor/app/windows/TeamEditWindow.h"

#include "desktop/Text.h"

namespace editor {

TTeamEditWindow::TTeamEditWindow(TEditorFrame& frame, TTeam& team)
    : TPlayerEditWindow(frame, team),
      FTeam(team),
      FBatters(*MakeTable({"&Edit", "&Draft"}), TCDSPlayerList::TKind::Batters),
      FPitchers(*MakeTable({"&Edit", "&Draft"}), TCDSPlayerList::TKind::Pitchers),
      FFarm(*MakeTable({"&Edit", "&Draft"}), TCDSPlayerList::TKind::Farm) {
  LayOut();
  AddClock();
  for (RRoster* roster : {&FBatters, &FPitchers, &FFarm}) {
    SetUpGrid(roster->Grid);
    roster->Grid.GetView().GetDrop = [this, roster](const TPaperTable& source, const std::any& dragged,
                                                    std::optional<int>) {
      const auto* object = std::any_cast<tCopyObject>(&dragged);
      TTeam* target = roster == &FFarm ? GetFarmTeam() : &FTeam;
      const bool isOnePlayer = object && object->Players.size() == 1;
      return isOnePlayer && target && IsEditable() ? GetRosterDrop(*target, source, *object) : nullptr;
    };
  }
  for (const TPlayerGrid* grid : {&FBatters.Grid, &FPitchers.Grid, &FFarm.Grid, &FPoolGrid}) {
    connect(&grid->GetView(), &TPaperTable::CurrentChanged, this, [this, grid] {
      if (grid->GetView().hasFocus() && std::exchange(FActiveGrid, grid) != grid) GetMenus().Refresh();
    });
  }
  AddJumpMenu();
  AddEditMenu();
  AddListMenu();
  AddFilterMenu();
  AddDraftMenu();
  AddReports({TReport::Roster, TReport::Lineup, TReport::Status, TReport::Injury, TReport::Player});
  AddTurnCommands();
  ShowDraftPool();
  Refill();
}

void TTeamEditWindow::LayOut() {
  TPaperTable &batters = FBatters.Grid.GetView(), &pitchers = FPitchers.Grid.GetView(), &farm = FFarm.Grid.GetView();
  auto* sides = new QSplitter(Qt::Horizontal);
  sides->setChildrenCollapsible(false);
  sides->addWidget(&batters);
  sides->addWidget(&pitchers);
  FPanels->insertWidget(0, sides);
  FPanels->insertWidget(1, &farm);
  farm.hide();
  batters.RowsWanted = pitchers.RowsWanted = 15;
  FPoolGrid.GetView().RowsWanted = 9;
  batters.setMinimumWidth(batters.fontMetrics().averageCharWidth() * 20);
  batters.EmptyText = tr("No batters yet. Drag them here from the list below, or choose Edit > Acquire.");
  pitchers.EmptyText = tr("No pitchers yet.");
  farm.EmptyText = tr("The farm team has no players. Drag them here.");
  ShowFarm(false);
  QTimer::singleShot(0, this, [this, &batters] {  // by then the frame has given the keyboard to the pool
    if (GetFrame().GetArea().GetActiveChild() == this && !GetTurn()) batters.setFocus();
  });
}

// Tab goes round the tables. Qt's own order ends at the edge of a child window.
bool TTeamEditWindow::focusNextPrevChild(bool isForward) {
  std::vector<const TPlayerGrid*> grids = {&FBatters.Grid, &FPitchers.Grid, &FFarm.Grid, &FPoolGrid};
  if (!IsFarmShown()) std::erase(grids, &FFarm.Grid);
  if (!isForward) std::ranges::reverse(grids);
  const auto active = static_cast<std::size_t>(std::ranges::find(grids, FActiveGrid) - grids.begin());
  grids[(active + 1) % grids.size()]->GetView().setFocus();
  return true;
}

// In a draft the rosters are still to grow, and the pool is what the user looks at.
QSize TTeamEditWindow::sizeHint() const {
  constexpr QSize LeastInDraft(800, 760);
  return TPlayerEditWindow::sizeHint().expandedTo(IsInDraft() ? LeastInDraft : QSize());
}

// The rosters have six tenths of the height, in a draft one half.
void TTeamEditWindow::ShowFarm(bool isShown) {
  isShown = isShown && GetFarmTeam();
  if (!isShown && FActiveGrid == &FFarm.Grid) FActiveGrid = &FBatters.Grid;
  FFarm.Grid.GetView().setVisible(isShown);
  const int pool = IsInDraft() ? 6000 : 4000;
  FPanels->setSizes(isShown ? QList{3600, 2400, pool} : QList{6000, 0, pool});
}

void TTeamEditWindow::AddJumpMenu() {
  AddJumps({TJump::DataDisk, TJump::Organization, TJump::ViewPlayers, TJump::TeamLineup});
  FFarmJump = GetMenus().Add({.Menu = "&Jump",
                              .Caption = "Team/&Farm Roster",
                              .Key = "Ctrl+F",
                              .Act =
                                  [this] {
                                    FTeam.IsFarm() ? GetFrame().WMTeamRosterEdit(*FTeam.GetPartner(), true)
                                                   : ShowFarm(!IsFarmShown());
                                  },
                              .IsPossible = [this] { return !IsClosed() && (FTeam.HasFarm() || FTeam.IsFarm()); },
                              .GetCaption =
                                  [this] {
                                    if (!IsClosed() && FTeam.IsFarm()) return tr("&Main Team Roster");
                                    return IsFarmShown() ? tr("Team &Roster") : tr("Team/&Farm Roster");
                                  }});
}

void TTeamEditWindow::AddEditMenu() {
  const auto name = [this] { return GetCurrentName(); };
  AddCommands({
      {"&Edit", "&Acquire", "", [this] { Acquire(); }, [this] { return CanAcquire(); }, name},
      {"&Edit", "&Drop", "", [this] { Drop(); },
       [this] { return IsEditable() && GetFocusedTeam() && GetCurrentPlayer(); }, name},
      {"&Edit", "&New Roster", "", [this] { NewRoster(); }, [this] { return IsIdle() && !FTeam.GetRoster().empty(); }},
      {"&Edit", nullptr},
  });
  AddPlayerCommands();
}

void TTeamEditWindow::Refill() {
  setWindowTitle(desktop::ToQString(GetDataDisk().GetName() + " - " + GetFullName(FTeam) + " Roster Edit"));
  TPlayerEditWindow::Refill();
  ShowTurn();
  FFarmJump->setVisible(FTeam.GetPartner());
  if (IsFarmShown() && !GetFarmTeam()) ShowFarm(false);
  const TPlayer* newest = std::exchange(FNewest, nullptr);
  for (RRoster* roster : {&FBatters, &FPitchers, &FFarm}) {
    roster->Players.Fill(roster == &FFarm ? GetFarmTeam() : &FTeam);
    roster->Grid.Show();
    if (newest) roster->Grid.LocatePlayer(*newest);
  }
}

void TTeamEditWindow::WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) {
  const bool hasJoined =
      change == TPlayerChange::Added && (&record.Component == &FTeam || &record.Component == GetFarmTeam());
  if (hasJoined || change == TPlayerChange::PitcherKind) FNewest = &record.Player;
  if (hasJoined && record.Draft == TDraftKind::Waiver) {
    Run([this] {
      if (GetTurn()) GetPersonsTurn().CheckRosterLimit();
    });
  }
  TPlayerEditWindow::WMPlayerChange(change, record);
}

TTeam* TTeamEditWindow::GetFocusedTeam() const {
  return IsPoolActive() ? nullptr : FActiveGrid == &FFarm.Grid ? GetFarmTeam() : &FTeam;
}

bool TTeamEditWindow::IsOnAffiliate(const TPlayer& player) const {
  return std::ranges::count(TTeamsOfPlayers(*GetOrganization()).GetTeams(player), FTeam.GetPartner()) > 0;
}

TPaperTable::TDrop TTeamEditWindow::GetPoolDrop(const TPaperTable& source, const tCopyObject& object) {
  if (!isAncestorOf(&source) || !object.Team) return TPlayerEditWindow::GetPoolDrop(source, object);
  return [this, object] { GetMoves().Release(*object.Team, *object.Players.front()); };
}

TPaperTable::TDrop TTeamEditWindow::GetRosterDrop(TTeam& target, const TPaperTable& source, const tCopyObject& object) {
  const TPlayer& player = *object.Players.front();
  const bool isSameDisk = &GetDiskOf(*object.Component) == &GetDataDisk();
  const bool isHere = isSameDisk && (HasPlayer(FTeam, player) || IsOnAffiliate(player));
  if (!isAncestorOf(&source)) {
    const bool comesFromAffiliate = object.Team && object.Team == target.GetPartner() && !HasPlayer(target, player);
    if (isHere && !comesFromAffiliate) return nullptr;
    return [this, &target, object] { Transfer(target, object); };
  }
  if (!object.Team) {
    if (isHere) return nullptr;
    return [this, &target, &player] {
      if (CheckPickIsLeft()) GetMoves().Acquire(target, player);
    };
  }
  if (HasPlayer(target, player)) return nullptr;
  if (&target != &FTeam) return [this, &player] { GetMoves().SendDown(FTeam, player); };
  return [this, &player] {
    if (CheckPickIsLeft()) GetMoves().Promote(FTeam, player);
  };
}

void TTeamEditWindow::ReceivePlayers(const tCopyObject& object) {
  if (object.Players.size() == 1) return Transfer(FTeam, object);
  TPlayerEditWindow::ReceivePlayers(object);
}

void TTeamEditWindow::Transfer(TTeam& target, const tCopyObject& object) {
  GetFrame().GetArea().RaiseChild(*this);
  if (!CheckPickIsLeft()) return;
  GetMoves().Transfer(target, *object.Players.front(), object.Component->GetOrganization(), object.Team);
}

bool TTeamEditWindow::CanAcquire() const {
  const TPlayer* player = GetCurrentPlayer();
  if (!player || !IsEditable() || HasPlayer(FTeam, *player) || RosterIsFull(FTeam)) return false;
  return !IsPoolActive() || !IsOnAffiliate(*player);
}

void TTeamEditWindow::Acquire() {
  if (!CheckPickIsLeft()) return;
  if (IsPoolActive()) {
    GetMoves().Acquire(FTeam, *GetCurrentPlayer());
  } else {
    GetMoves().Promote(FTeam, *GetCurrentPlayer());
  }
}

void TTeamEditWindow::Drop() {
  if (GetFocusedTeam() == &FTeam && IsFarmShown()) {
    GetMoves().SendDown(FTeam, *GetCurrentPlayer());
  } else {
    GetMoves().Release(*GetFocusedTeam(), *GetCurrentPlayer());
  }
}

void TTeamEditWindow::NewRoster() {
  if (GetFrame().AskBeforeLoss("Confirm", "Drop all existing roster players from " + GetFullName(FTeam) + "?")) {
    RemoveAllRosterPlayers(GetFrame().GetChanges(), FTeam);
  }
}

}  // namespace editor
