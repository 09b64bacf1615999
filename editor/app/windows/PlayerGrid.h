#pragma once

#include <vector>

#include "editor/app/dialogs/PaperTable.h"
#include "editor/players/ColumnSorts.h"
#include "editor/players/PlayerTable.h"

namespace editor {

// Shows a table of players on paper, and knows which players the user has chosen there. Both outlive it.
class TPlayerGrid {
public:
  TPlayerGrid(TPaperTable& view, const TPlayerTable& players);

  TPaperTable& GetView() const { return FView; }

  // After the players' table has changed. The current and the selected players stay so, where they are still there.
  void Show(const RSortField* sort = nullptr);
  void LocatePlayer(const TPlayer& player);

  const TPlayer* GetCurrentPlayer() const;  // none also when several are selected
  std::vector<const TPlayer*> GetSelectedPlayers() const;
  TField GetField(int column) const { return FColumns.at(static_cast<std::size_t>(column)).Field; }

private:
  TPaperTable& FView;
  const TPlayerTable& FPlayers;
  std::vector<RPlayerColumn> FColumns;
  std::vector<const TPlayer*> FShown;  // by row
};

}  // namespace editor
