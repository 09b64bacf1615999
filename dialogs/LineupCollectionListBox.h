#pragma once

#include <vector>

#include "dialogs/Board.h"
#include "storage/Lineup.h"

namespace dialogs {

// Named lineups, or the pitchers of a rotation, with what is of note about each.
class TLineupCollectionListBox final : public TBoard {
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

  const storage::TLineup* GetSelectedLineup() const;
  void SelectLineup(std::string_view name);

private:
  bool IsEmpty(int line) const { return static_cast<std::size_t>(line) >= FLineups.size(); }
  std::vector<TLineTexts> GetTexts(int line) const override;

  std::vector<storage::TLineup> FLineups;
  const engine::TLineupCard* FCard = nullptr;
};

}  // namespace dialogs
