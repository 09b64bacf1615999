#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/app/schedules/HighlightPanels.h"
#include "league/season/results/HighlightSearch.h"

namespace league {

// "Highlights Options": which kinds the calendar marks, and their cutoffs.
class THighLightsDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // The options outlive it. It doesn't change them, and Reset shows them as they are then.
  explicit THighLightsDlg(const season::RHighlightOptions& options, QWidget* parent = nullptr);

  season::RHighlightOptions GetOptions() const { return {FPanels->GetChecked(), FPanels->GetCutoffs()}; }
  void accept() override;

signals:
  void UpdateAllRequested();

private:
  THighlightPanels* FPanels = new THighlightPanels(THighlightPanels::TCutoffs::Edited);
};

// "Search Boxscores for Highlights": which kinds, and of which teams. The schedule outlives it.
class THLSearchDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  THLSearchDlg(const storage::TSchedule& schedule, const season::RHighlightSearch& search, QWidget* parent = nullptr);

  void SetCutoffs(const season::THighlightCutoffs& cutoffs) { FPanels->SetCutoffs(cutoffs); }
  season::RHighlightSearch GetSearch() const { return {FPanels->GetChecked(), FTeams}; }
  void accept() override;

signals:
  void OptionsRequested();

protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

private:
  QPushButton* MakeGroupButton(const QString& name, season::THighlight first, season::THighlight last);
  QLayout* MakeTeamLists();
  void MoveSelection(const TLinesTable& from);
  void ListTeams();

  const storage::TSchedule& FSchedule;
  std::set<storage::TComponentId> FTeams;
  THighlightPanels* FPanels = new THighlightPanels(THighlightPanels::TCutoffs::Shown);
  TLinesTable *FSelected = new TLinesTable, *FOthers = new TLinesTable;
};

// "Boxscores With HighLights": the games that a search finds. The schedule outlives it.
class THLSearchResultsDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  THLSearchResultsDlg(const storage::TSchedule& schedule, const season::RHighlightSearch& search,
                      QWidget* parent = nullptr);

  void accept() override;  // asks for the boxscore, and stays open. Only "New Search" closes it with OK

signals:
  void BoxscoreRequested(storage::TComponentId home, int day, int gameOfDay);

private:
  void SetTitles(season::THighlightSet kinds);
  void ListGames();

  const storage::TSchedule& FSchedule;
  std::vector<season::RHighlightGame> FGames;
  bool FIsByTeam = false;
  TLinesTable* FList;
};

}  // namespace league
