#pragma once

#include <optional>
#include <string>
#include <vector>

#include "editor/players/PlayerRow.h"

namespace editor {

struct RPlayerColumn {
  TField Field;
  std::string Title;
};

// Players in rows and columns, as a window shows them.
class TPlayerTable {
public:
  virtual std::vector<RPlayerColumn> GetColumns() const = 0;

  int GetRowCount() const { return static_cast<int>(FVisible.size()); }
  const TPlayerRow& GetRow(int row) const { return FRows[FVisible.at(static_cast<std::size_t>(row))]; }
  std::optional<int> IndexOfPlayer(const TPlayer& player) const;
  std::vector<const TPlayer*> CollectVisiblePlayers() const;

protected:
  ~TPlayerTable() = default;

  std::vector<TPlayerRow> FRows;
  std::vector<std::size_t> FVisible;  // places in FRows, from top to bottom
};

// One of the three tables of a team's window.
class TCDSPlayerList final : public TPlayerTable {
public:
  enum class TKind { Batters, Pitchers, Farm };

  explicit TCDSPlayerList(TKind kind) : FKind(kind) {}

  void Fill(const TTeam* team);  // none: it is empty
  std::vector<RPlayerColumn> GetColumns() const override;

private:
  TKind FKind;
  std::string FTeamName;
  bool FHasAIM = false;
};

}  // namespace editor
