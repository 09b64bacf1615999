#pragma once

#include <QColor>

#include "storage/files/Ids.h"
#include "storage/settings/Colors.h"

namespace dialogs {

// What the colors of the lineup dialogs stand for, in the order of their palette.
enum class TLineupColor {
  Background,
  VisitorNotInLineup,
  VisitorInLineup,
  HomeNotInLineup,
  HomeInLineup,
  LineupName,
  LineupMarker,
  Status,
  OtherPosition,
  OutOfPosition,
  FocusFrame
};

// The palette of a ballpark, seen from one side.
class TLineupColors {
public:
  // A palette that is too short is completed with the usual colors.
  explicit TLineupColors(storage::TSide side = storage::TSide::None, storage::TPalette palette = {});

  QColor Get(TLineupColor color) const;
  QColor GetAvailable() const;  // players who aren't in the lineup, and the side's texts
  QColor GetInLineup() const;
  QColor GetEdge() const;  // thin lines on the background

private:
  storage::TSide FSide;
  storage::TPalette FPalette;
};

}  // namespace dialogs
