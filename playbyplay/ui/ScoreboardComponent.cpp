#include "playbyplay/ui/ScoreboardComponent.h"

#include <QPainter>

#include "desktop/Colors.h"
#include "desktop/Fonts.h"
#include "playbyplay/ui/PaletteEntries.h"

namespace playbyplay {

TScoreboardComponent::TScoreboardComponent(const engine::TBaseballEngine& game, storage::TFieldPalette palette,
                                           QWidget* parent)
    : TMovablePanel(parent), FGame(game), FColors(storage::RFieldLayout().GetPalette(palette)) {
  setAttribute(Qt::WA_OpaquePaintEvent);
  setFont(desktop::ApplyFontDescriptor({}));
}

void TScoreboardComponent::SetFontDescriptor(const storage::RFontDescriptor& descriptor) {
  setFont(desktop::ApplyFontDescriptor(descriptor));
}

void TScoreboardComponent::SetColors(const storage::TPalette& colors) {
  FColors = colors;
  update();
}

QColor TScoreboardComponent::GetColor(int entry) const {
  return desktop::ToQColor(FColors.at(static_cast<std::size_t>(entry)));
}

void TScoreboardComponent::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.fillRect(rect(), GetColor(PanelColor::Background));
  for (int ring = 0; ring < FrameWidth; ++ring) {
    painter.setPen(desktop::ToQColor(
        storage::BlendColor(FColors[PanelColor::Border], FColors[PanelColor::Background], ring, FrameWidth - 1)));
    painter.drawRect(rect().adjusted(ring, ring, -ring - 1, -ring - 1));
  }
}

std::optional<QRect> TScoreboardComponent::GetMovedRect() const {
  if (FMode == storage::tFOScoreboardMode::fosbFloating) return geometry();
  return OnGetGroupRect ? std::optional(OnGetGroupRect()) : std::nullopt;
}

void TScoreboardComponent::MoveTo(const QRect& place) {
  if (FMode == storage::tFOScoreboardMode::fosbFloating) SetPosition(place.topLeft());
}

}  // namespace playbyplay
