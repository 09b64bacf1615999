#pragma once

#include <array>

#include <QWidget>

#include "storage/settings/Colors.h"

namespace dialogs {

enum class TGrid32Ordering { g32o32x1, g32o16x2, g32o8x4, g32o4x8, g32o2x16, g32o1x32 };  // columns x rows

// A grid of colours, to choose one with the left mouse button, or with F for the cell that the arrow keys lead to. The
// first 16 cells hold the usual colours, the others those of the user; a cell may be empty.
class TColorGrid32 final : public QWidget {
  Q_OBJECT

public:
  static constexpr int CellCount = 32;
  static constexpr int FirstCustom = 16;
  static constexpr int NoCell = -1;
  using TColors = std::array<storage::TColor, CellCount>;

  explicit TColorGrid32(TGrid32Ordering ordering = TGrid32Ordering::g32o8x4);

  const TColors& GetColors() const { return FColors; }
  void SetColors(const TColors& colors);

  int NearestIndex(storage::TColor color) const;  // the first of those that are equally near; none when all are empty
  storage::TColor NearestColor(storage::TColor color) const;

  // The colour of the foreground's cell. Selecting one moves it to the nearest.
  storage::TColor ForegroundColor() const;
  void SelectForegroundColor(storage::TColor color) { SetForegroundIndex(NearestIndex(color)); }

  void SetForegroundIndex(int cell);
  int GetSelection() const { return FSelection; }  // the cell that the arrow keys have reached

  QSize sizeHint() const override { return {48 * FColumns, 25 * GetRows()}; }

signals:
  void Picked();  // by the user: maybe the same colour again

protected:
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;

private:
  int GetRows() const { return CellCount / FColumns; }
  QRect GetCellRect(int cell) const;
  int CellAt(QPoint place) const;  // none for an empty one
  bool HasColor(int cell) const;
  int FindTarget(int key) const;  // of an arrow key; the selected cell when there is no other, none for other keys
  void Pick(int cell);
  void DrawCell(QPainter& painter, int cell) const;

  int FColumns;
  TColors FColors;
  int FForeground = NoCell;
  int FSelection = 0;
};

}  // namespace dialogs
