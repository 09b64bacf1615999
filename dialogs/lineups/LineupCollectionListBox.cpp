#include "dialogs/lineups/LineupCollectionListBox.h"

#include <algorithm>

#include "platform/Text.h"

namespace dialogs {

using enum RBoardColumn::TKind;

namespace {

enum : int { Number, Name };

}  // namespace

TLineupCollectionListBox::TLineupCollectionListBox(const ROptions& options)
    : TBoard({{"", "99 -", Right, options.Numbered}, {options.Caption, "Fairbanks-Smith(R), DH", Grows}},
             {.LineHeight = 20, .Lines = options.Lines, .TextRows = 2}) {}

void TLineupCollectionListBox::Fill(std::vector<storage::TLineup> lineups, const engine::TLineupCard& card,
                                    bool hasOpenEnd) {
  FLineups = std::move(lineups);
  FCard = &card;
  FHasOpenEnd = hasOpenEnd;
  RefreshCount();
}

void TLineupCollectionListBox::Insert(const storage::TLineup& lineup) {
  const int line = GetSelectedLine() < 0 ? static_cast<int>(FLineups.size()) : GetSelectedLine();
  FLineups.insert(FLineups.begin() + line, lineup);
  RefreshCount();
  SelectLine(line + 1);
}

void TLineupCollectionListBox::RemoveSelected() {
  const int line = GetSelectedLine();
  if (line < 0 || IsEmpty(line)) return;
  FLineups.erase(FLineups.begin() + line);
  RefreshCount();
  SelectLine(line);
}

const storage::TLineup* TLineupCollectionListBox::GetSelectedLineup() const {
  const int line = GetSelectedLine();
  return line < 0 || IsEmpty(line) ? nullptr : &FLineups[static_cast<std::size_t>(line)];
}

void TLineupCollectionListBox::SelectLineup(std::string_view name) {
  const auto found = std::ranges::find_if(
      FLineups, [name](const storage::TLineup& lineup) { return platform::EqualsInAnyCase(lineup.GetName(), name); });
  SelectLine(found == FLineups.end() ? -1 : static_cast<int>(found - FLineups.begin()));
}

std::vector<TLineTexts> TLineupCollectionListBox::GetTexts(int line) const {
  TLineTexts first = {{Number, std::to_string(line + 1) + " -", {}}}, second;
  if (!IsEmpty(line)) {
    const storage::TLineup& lineup = FLineups[static_cast<std::size_t>(line)];
    const auto [name, description] = GetLineupTexts(lineup, FCard);
    const auto color = lineup.IsTemporary() ? std::nullopt : std::optional(TLineupColor::LineupName);
    if (!name.empty()) first.push_back({Name, name, color});
    if (!description.empty()) second.push_back({Name, "  " + description, {}});
  }
  return {first, second};
}

}  // namespace dialogs
