#include "dialogs/colors/ColorSample.h"

#include <QFontMetrics>

#include "desktop/Colors.h"

namespace dialogs {

namespace {

constexpr int FrameWidth = 10;

}  // namespace

TSamplePainter::TSamplePainter(QWidget& sample, const storage::TPalette& palette, const QFont& font)
    : FPainter(&sample), FPalette(palette), FCell(GetCell(font)), FArea(sample.rect()) {
  FPainter.setFont(font);
}

QSize TSamplePainter::GetCell(const QFont& font) {
  const QFontMetrics metrics(font);
  return {metrics.horizontalAdvance('0'), metrics.height() + 3};
}

void TSamplePainter::SetFont(const QFont& font) {
  FPainter.setFont(font);
}

QColor TSamplePainter::GetColor(int place) const {
  return place == None ? QColor() : desktop::ToQColor(FPalette[static_cast<std::size_t>(place)]);
}

QPoint TSamplePainter::GetPlace(double column, double line) const {
  return QPoint(FrameWidth, FrameWidth) + QPointF(column * FCell.width(), line * FCell.height()).toPoint();
}

void TSamplePainter::DrawGround(int ground) {
  FPainter.fillRect(FArea, GetColor(ground));
}

void TSamplePainter::DrawFrame(int border, int ground) {
  const auto from = FPalette[static_cast<std::size_t>(border)], to = FPalette[static_cast<std::size_t>(ground)];
  for (int step = 0; step < FrameWidth; ++step) {
    FPainter.fillRect(FArea.adjusted(step, step, -step, -step),
                      desktop::ToQColor(storage::BlendColor(from, to, step, FrameWidth)));
  }
  FPainter.fillRect(FArea.adjusted(FrameWidth, FrameWidth, -FrameWidth, -FrameWidth), GetColor(ground));
}

void TSamplePainter::DrawText(double column, double line, const QString& text, int ink, int ground, int border) {
  const int width = FPainter.fontMetrics().horizontalAdvance(text);
  const QRect rect(GetPlace(column, line), QSize(width, FCell.height()));
  if (ground != None) FPainter.fillRect(rect, GetColor(ground));
  FPainter.setPen(GetColor(ink));
  FPainter.drawText(rect, Qt::AlignCenter, text);
  if (border == None) return;
  FPainter.setPen(GetColor(border));
  FPainter.drawRect(rect.adjusted(-1, 0, 0, -1));
}

void TSamplePainter::DrawBall(double column, double line, int color, int border) {
  FPainter.setRenderHint(QPainter::Antialiasing);
  FPainter.setBrush(GetColor(color));
  FPainter.setPen(GetColor(border));
  FPainter.drawEllipse(QRect(GetPlace(column, line), QSize(FCell.height(), FCell.height())).adjusted(4, 4, -4, -4));
  FPainter.setRenderHint(QPainter::Antialiasing, false);
}

void TSamplePainter::DrawLine(double column, double line, double width, int ink) {
  FPainter.setPen(GetColor(ink));
  FPainter.drawLine(GetPlace(column, line + 1) - QPoint(0, 2), GetPlace(column + width, line + 1) - QPoint(0, 2));
}

TColorSample::TColorSample(const storage::TPalette& palette, const QFont& font, QSize digits, TDraw draw)
    : FPalette(palette), FFont(font), FDraw(std::move(draw)) {
  const QSize cell = TSamplePainter::GetCell(font);
  setFixedSize(digits.width() * cell.width() + 2 * FrameWidth, digits.height() * cell.height() + 2 * FrameWidth);
}

void TColorSample::paintEvent(QPaintEvent*) {
  TSamplePainter painter(*this, FPalette, FFont);
  FDraw(painter);
}

}  // namespace dialogs
