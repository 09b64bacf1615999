#pragma once

#include <functional>

#include "playbyplay/ui/MovablePanel.h"
#include "storage/settings/FieldOptions.h"

namespace engine {
class TBaseballEngine;
}  // namespace engine

namespace playbyplay {

// What the panels of the scoreboard have in common: a frame that fades into the ground, and the ballpark's font and
// colors for them. `sizeHint` is the size that such a panel wants. The game outlives it.
class TScoreboardComponent : public TMovablePanel {
  Q_OBJECT

public:
  void SetFontDescriptor(const storage::RFontDescriptor& descriptor);
  void SetColors(const storage::TPalette& colors);

  // A grouped panel moves the whole group, whose place the window knows; it puts all of them where the frame was let
  // go. A floating one moves by itself.
  void SetSBMode(storage::tFOScoreboardMode mode) { FMode = mode; }
  std::function<QRect()> OnGetGroupRect;

protected:
  static constexpr int FrameWidth = 8;

  TScoreboardComponent(const engine::TBaseballEngine& game, storage::TFieldPalette palette, QWidget* parent);

  const engine::TBaseballEngine& GetGame() const { return FGame; }
  QColor GetColor(int entry) const;  // by its place in the palette
  int GetTextWidth(const char* text) const { return fontMetrics().horizontalAdvance(text); }
  int GetRowHeight() const { return fontMetrics().height(); }

  void paintEvent(QPaintEvent* event) override;  // the frame and the ground
  std::optional<QRect> GetMovedRect() const override;
  void MoveTo(const QRect& place) override;

private:
  const engine::TBaseballEngine& FGame;
  storage::TPalette FColors;
  storage::tFOScoreboardMode FMode = storage::tFOScoreboardMode::fosbGrouped;
};

}  // namespace playbyplay
