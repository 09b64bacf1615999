#pragma once

#include <vector>

#include "editor/app/common/CommonEditForm.h"
#include "editor/lineups/LineupSheet.h"
#include "editor/lineups/VoslinOptions.h"

namespace editor {

// A batting order as the optimizer sees it, above the five best orders of its batters. It works on a copy of the order,
// and closes when one of its players leaves the team.
class TVoslinEditWindow final : public TCommonEditForm {
  Q_OBJECT

public:
  TVoslinEditWindow(TEditorFrame& frame, TTeam& team, const lineups::TLineupSheet& sheet);  // with nine batters

  int GetHelpTopic() const override { return help::Optimizer; }
  QString GetHelpCaption() const override { return tr("&Voslin Optimizer"); }
  const TPlayer* GetCurrentPlayer() const override;

protected:
  void Refill() override;
  void WMPlayerChange(TPlayerChange change, const tCompPlayerRec& record) override;

private:
  struct RResult {
    lineups::TLineupSpots Spots;
    double Rating;
  };

  void LayOut();
  void AddEditMenu();
  void AddOrderMenu();

  int GetSlot() const { return FOrder->GetCurrentRow().value_or(0) + 1; }
  bool IsFrozen(int slot) const;
  QString GetHandTitle() const;
  void FillOrder();
  void FillResults();

  void Calculate();
  void Swap(int slot, int other);
  void EditFactors();
  void Optimize();
  void SaveAs(const std::string& caption, const lineups::TLineupSpots& spots);

  const lineups::TLineupSheet FSource;  // of the lineup window
  lineups::tVoslinCollection FOptimizer;
  lineups::RVoslinOptions FOptions;
  std::vector<RResult> FResults;
  QLabel* FTitle = MakeBand();
  QLabel* FResultsTitle = MakeBand();
  TPaperTable* FOrder = MakeTable({"&Edit", "&Batting Order"});
  TPaperTable* FBest = MakeTable({"&Batting Order"});
};

}  // namespace editor
