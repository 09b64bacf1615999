#include "dialogs/lineups/LineupColors.h"

#include "desktop/Colors.h"
#include "dialogs/colors/DlgColorsCommon.h"
#include "storage/settings/FieldOptions.h"

namespace dialogs {

TLineupColors::TLineupColors(storage::TSide side, storage::TPalette palette)
    : FSide(side), FPalette(CompletePalette(storage::TFieldPalette::DlgLineup, std::move(palette))) {}

QColor TLineupColors::Get(TLineupColor color) const {
  return desktop::ToQColor(FPalette[static_cast<std::size_t>(color)]);
}

QColor TLineupColors::GetAvailable() const {
  return Get(FSide == storage::TSide::Home ? TLineupColor::HomeNotInLineup : TLineupColor::VisitorNotInLineup);
}

QColor TLineupColors::GetInLineup() const {
  return Get(FSide == storage::TSide::Home ? TLineupColor::HomeInLineup : TLineupColor::VisitorInLineup);
}

QColor TLineupColors::GetEdge() const {
  const auto at = [this](TLineupColor color) { return FPalette[static_cast<std::size_t>(color)]; };
  return desktop::ToQColor(storage::BlendColor(at(TLineupColor::Background), at(TLineupColor::LineupName), 1, 4));
}

}  // namespace dialogs
