#pragma once

#include <optional>
#include <vector>

#include "editor/players/PlayerRow.h"

namespace editor {

struct RSortField {
  TField Field;
  bool IsDescending = false;
};
using TRowOrder = std::vector<RSortField>;

// Rows that are equal in all its fields go by name.
bool ComesFirst(const TRowOrder& order, const TPlayerRow& a, const TPlayerRow& b);

// What a click on a column's title does.
struct RColumnSort {
  TField Column;
  TRowOrder First, Second;                                      // a second click takes the second
  storage::TPlayerSortKey Key = storage::TPlayerSortKey::None;  // what a saved list records of it
  std::optional<TField> Needs;  // while the filters are off, only players with this field stay in sight
};

RColumnSort GetColumnSort(TField column, bool byRating);  // `byRating`: POS ranks each position by the scout's rating

}  // namespace editor
