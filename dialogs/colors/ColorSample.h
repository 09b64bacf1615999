#pragma once

#include <functional>

#include <QFont>
#include <QPainter>
#include <QWidget>

#include "storage/settings/Colors.h"

namespace dialogs {

// Draws how things will look in the colors of a palette. A color is given by its place there; places are counted in
// digits and lines of the font.
class TSamplePainter {
public:
  static constexpr int None = -1;

  TSamplePainter(QWidget& sample, const storage::TPalette& palette, const QFont& font);

  void SetFont(const QFont& font);
  void DrawGround(int ground);
  void DrawFrame(int border, int ground);  // one fades into the other
  void DrawText(double column, double line, const QString& text, int ink, int ground = None, int border = None);
  void DrawBall(double column, double line, int color, int border);
  void DrawLine(double column, double line, double width, int ink);  // below a text

  static QSize GetCell(const QFont& font);

private:
  QColor GetColor(int place) const;
  QPoint GetPlace(double column, double line) const;

  QPainter FPainter;
  const storage::TPalette& FPalette;
  QSize FCell;
  QRect FArea;
};

class TColorSample final : public QWidget {
  Q_OBJECT

public:
  using TDraw = std::function<void(TSamplePainter&)>;

  // As large as so many digits and lines. The palette outlives it.
  TColorSample(const storage::TPalette& palette, const QFont& font, QSize digits, TDraw draw);

protected:
  void paintEvent(QPaintEvent* event) override;

private:
  const storage::TPalette& FPalette;
  QFont FFont;
  TDraw FDraw;
};

}  // namespace dialogs
