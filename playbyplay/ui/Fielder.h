#pragma once

#include <memory>

#include "playbyplay/DisplayState.h"
#include "playbyplay/ui/MovablePanel.h"

namespace playbyplay {

// A label that hangs on a point of the field: plates with a player's or a manager's name, his rating there and what his
// side has set for the next pitch; or the pitcher's or the batter's figures. It is as large as what it shows, and
// hidden while that is nothing. The game outlives it.
class TFielder final : public TMovablePanel {
  Q_OBJECT

public:
  TFielder(const engine::TBaseballEngine& game, storage::tFOFieldPosition position, QWidget* parent = nullptr);
  ~TFielder() override;

  storage::tFOFieldPosition GetFieldPosition() const { return FPosition; }

  // The point in the window, and which part of the label hangs there, if the whole of it then stays inside. The
  // batter's label decides for itself: it stands on his side of the plate.
  void SetAnchor(const QPoint& anchor);
  const QPoint& GetAnchor() const { return FAnchor; }
  void SetAlignment(storage::tFOPositionAlignment horizontal, storage::tFOPositionAlignment vertical);

  void SetFontDescriptor(const storage::RFontDescriptor& descriptor);
  void SetColors(const storage::TPalette& colors);

  void Handle(const engine::RGameEvent& event) override;
  void UpdateDisplay();

signals:
  void ReportRequested(storage::TSide side, storage::TRosterIndex player);

protected:
  void MoveTo(const QRect& place) override;
  void paintEvent(QPaintEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;

private:
  struct RFigures;
  struct RPlates {
    QRect Name, Detail, Action;
  };

  bool ShowsFigures() const { return FPosition >= storage::tFOFieldPosition::foAwayStats; }
  void Layout();  // when what it shows has changed, or the font
  void Align();
  QPoint GetHook() const;  // from the label's corner to the part that hangs on the point
  QSize Measure();
  void PlacePlates();
  int GetNameColor() const;
  void PaintPlate(QPainter& painter, const QRect& plate, int border, int background, const std::string& text) const;
  void PaintBall(QPainter& painter) const;
  QColor GetColor(int entry) const;

  const engine::TBaseballEngine& FGame;
  storage::tFOFieldPosition FPosition;
  QPoint FAnchor;
  storage::tFOPositionAlignment FAlignHorz, FAlignVert;
  storage::TPalette FColors;
  RDisplayState FState;
  RPlates FPlates;
  std::unique_ptr<RFigures> FFigures;  // that the label shows instead of plates
};

}  // namespace playbyplay
