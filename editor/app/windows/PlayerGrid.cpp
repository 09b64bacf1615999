#include "editor/app/windows/PlayerGrid.h"

#include <algorithm>
#include <set>

#include "desktop/Text.h"

namespace editor {

TPlayerGrid::TPlayerGrid(TPaperTable& view, const TPlayerTable& players) : FView(view), FPlayers(players) {
  FView.WheelMovesRow = true;
}

void TPlayerGrid::Show(const RSortField* sort) {
  const std::vector<const TPlayer*> chosen = GetSelectedPlayers();
  const auto row = FView.GetCurrentRow();
  const TPlayer* current = row ? FShown[static_cast<std::size_t>(*row)] : nullptr;
  FShown = FPlayers.CollectVisiblePlayers();
  FColumns = FPlayers.GetColumns();

  std::vector<TPaperTable::RColumn> columns;
  FView.ShowSort(-1, false);
  for (const auto& [field, title] : FColumns) {
    if (sort && sort->Field == field) FView.ShowSort(static_cast<int>(columns.size()), sort->IsDescending);
    columns.push_back(
        {desktop::ToQString(title), IsRightAligned(field), field == TField::Players || field == TField::LG});
  }
  FView.Fill(std::move(columns), FPlayers.GetRowCount(), [this](int line, int column) {
    if (line >= FPlayers.GetRowCount()) return QString();
    if (GetField(column) == TField::Rank) return QString::number(line + 1);
    return desktop::ToQString(FPlayers.GetRow(line).GetText(GetField(column)));
  });

  const auto currentRow = current ? FPlayers.IndexOfPlayer(*current) : std::nullopt;
  if (!currentRow) return;
  const std::set<const TPlayer*> selected(chosen.begin(), chosen.end());
  std::vector<int> rows;
  for (std::size_t line = 0; line < FShown.size(); ++line) {
    if (selected.contains(FShown[line])) rows.push_back(static_cast<int>(line));
  }
  FView.KeepRows(*currentRow, rows);
}

void TPlayerGrid::LocatePlayer(const TPlayer& player) {
  if (const auto row = FPlayers.IndexOfPlayer(player)) FView.SetCurrentRow(*row);
}

const TPlayer* TPlayerGrid::GetCurrentPlayer() const {
  const std::vector<const TPlayer*> players = GetSelectedPlayers();
  return players.size() == 1 ? players.front() : nullptr;
}

std::vector<const TPlayer*> TPlayerGrid::GetSelectedPlayers() const {
  std::vector<int> rows = FView.GetSelectedRows();
  if (rows.empty() && FView.GetCurrentRow()) rows = {*FView.GetCurrentRow()};
  std::vector<const TPlayer*> players;
  for (const int row : rows) players.push_back(FShown[static_cast<std::size_t>(row)]);
  return players;
}

}  // namespace editor
