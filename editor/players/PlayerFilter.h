#pragma once

#include <functional>

#include "editor/players/PlayerRow.h"

namespace editor {

enum class TFilterOperator { Equal, NotEqual, Greater, GreaterOrEqual, Less, LessOrEqual };

using TRowFilter = std::function<bool(const TPlayerRow&)>;

// Keeps the rows whose field stands in that relation to the same field of `sample`. Grades are compared with those of
// the sample's kind: a reliever's with relief grades.
TRowFilter MakeFilter(TField field, TFilterOperator relation, const TPlayerRow& sample);

}  // namespace editor
