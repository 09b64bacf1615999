#pragma once

#include <functional>

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/season/transfer/LeagueGames.h"

namespace league {

// The owners' games that wait. The commissioner looks at them, deletes them, or chooses those to be applied. The
// schedule outlives it.
class TCommissionerDlg final : public desktop::TDlgBBCommonForm {
public:
  using TShowBoxscore = std::function<void(const season::TLeagueHeader&)>;

  TCommissionerDlg(const storage::TSchedule& schedule, TShowBoxscore showBoxscore, QWidget* parent = nullptr);

  std::vector<season::TLeagueHeader> GetGamesToUpdate() const;  // once it is accepted

private:
  std::vector<season::TLeagueHeader> GetSelectedGames() const;
  QStringList MakeLine(const season::TLeagueHeader& game) const;
  void ShowGames();
  void EnableButtons();
  void ShowBoxscore();
  void DeleteSelected();

  const storage::TSchedule& FSchedule;
  TShowBoxscore FShowBoxscore;
  season::tLeagueGameColl FGames;
  bool FOnlySelected = false;
  TLinesTable* FTable;
  QPushButton *FUpdateAll, *FUpdate, *FDelete, *FBoxscore, *FSort;
};

}  // namespace league
