#pragma once

#include "editor/app/common/CommonEditForm.h"
#include "editor/lineups/LineupSheet.h"
#include "editor/lineups/Roster.h"

namespace editor {

// One batting order of a team, with the players to fill it from, the team's saved lineups and the order's ratings.
class TLineupEditWindow final : public TCommonEditForm {
  Q_OBJECT

public:
  TLineupEditWindow(TEditorFrame& frame, TTeam& team);

  int GetHelpTopic() const override { return help::Lineup; }
  QString GetHelpCaption() const override { return tr("&Edit Lineup"); }
  const TPlayer* GetCurrentPlayer() const override;
  bool CanClose() override { return AskToSave(tr("Save Lineup?")) != TAnswer::Cancelled; }

protected:
  void Refill() override;
  void WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) override;
  void WMLineupSaved(TTeam& team, const std::string& name, const lineups::TLineupSheet& source) override;

private:
  struct RPool {  // the position players, or the pitchers
    TPaperTable* Table;
    lineups::TPlayers Players;
  };
  enum class TAnswer { Saved, Dropped, Cancelled };

  // In LineupEditTables.cpp: what is shown, and what is dragged.
  void LayOut();
  void SetUpDrags();
  TPaperTable::TDrop GetDropOnOrder(const TPaperTable& source, int slot);
  void FillOrder();
  void FillPool(RPool& pool);
  void FillSaved();
  void FillRatings();

  const lineups::TLineupSpots& GetSpots() const { return FSheet.GetSpots(); }
  int GetSlot() const { return FOrder->GetCurrentRow().value_or(0) + 1; }
  const TPlayer* GetSelectedPlayer() const;
  const storage::TLineup* GetSelectedLineup() const;

  void AddEditMenu();
  void Edit(const std::function<void(lineups::TLineupSpots&)>& change);
  void Announce(const TPlayer& player, int slot);
  void ChoosePosition(int slot);
  void SelectFirstIncompleteSlot();

  void AddLineupMenu();
  TAnswer AskToSave(const QString& caption);
  TAnswer OfferToSave(const QString& caption);
  void Load();
  bool SaveLineup(const std::string& name);  // false: the user has changed his mind
  bool SaveAs();
  void Delete();
  void Rename();
  void TellOfLineups();

  void AddToolsMenu();
  bool CheckBatters(const QString& refusal);
  void CalculateRunValue();

  lineups::TLineupSheet FSheet;
  QLabel* FHint = MakeBand();
  TPaperTable* FOrder = MakeTable({"&Edit"});
  RPool FPlayers{MakeTable({"&Edit"})}, FPitchers{MakeTable({"&Edit"})};
  TPaperTable* FSaved = MakeTable({"&Lineup"});
  TPaperTable* FRatings = MakeTable({"&Tools"});
  const TPaperTable* FActiveTable = FOrder;
  const RPool* FActivePool = &FPlayers;
};

}  // namespace editor
