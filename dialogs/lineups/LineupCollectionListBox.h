#pragma once

#include <vector>

#include "dialogs/lineups/Board.h"
#include "storage/teams/Lineup.h"

namespace dialogs {

// Named lineups, or the pitchers of a rotation, with what is of note about each.
class TLineupCollectionListBox final : public TBoard {
  Q_OBJECT

public:
  struct ROptions {
    std::string Caption;
    bool Numbered = false;
    int Lines = 4;  // that there is always room for
  };
  explicit TLineupCollectionListBox(const ROptions& options);

  // The card knows the pitchers; it outlives the list. With an open end there is an empty line behind the last one.
  void Fill(std::vector<storage::TLineup> lineups, const engine::TLineupCard& card, bool hasOpenEnd = false);
  const std::vector<storage::TLineup>& GetLineups() const { return FLineups; }

  // Before the selected line, or at the end if there is none. Then the line after it is selected.
  void Insert(const storage::TLineup& lineup);
  void RemoveSelected();

  const storage::TLineup* GetSelectedLineup() const;
  void SelectLineup(std::string_view name);

private:
  bool IsEmpty(int line) const { return static_cast<std::size_t>(line) >= FLineups.size(); }
  void RefreshCount() { SetLineCount(static_cast<int>(FLineups.size()) + (FHasOpenEnd ? 1 : 0)); }
  std::vector<TLineTexts> GetTexts(int line) const override;

  std::vector<storage::TLineup> FLineups;
  bool FHasOpenEnd = false;
  const engine::TLineupCard* FCard = nullptr;
};

}  // namespace dialogs
