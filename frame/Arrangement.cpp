#include "frame/Arrangement.h"

#include <algorithm>
#include <cmath>

namespace frame {

std::vector<QRect> GetTiles(QSize area, int count, Qt::Orientation orientation) {
  constexpr int MostAlone = 3;
  const bool isVertical = orientation == Qt::Vertical;
  if (!isVertical) area.transpose();
  const int strips = count <= MostAlone ? count : static_cast<int>(std::ceil(std::sqrt(count)));
  std::vector<QRect> tiles;
  for (int strip = 0; strip < strips; ++strip) {
    const int shares = count * (strip + 1) / strips - count * strip / strips;
    const int left = area.width() * strip / strips, width = area.width() * (strip + 1) / strips - left;
    for (int share = 0; share < shares; ++share) {
      const int top = area.height() * share / shares, height = area.height() * (share + 1) / shares - top;
      tiles.push_back(isVertical ? QRect(left, top, width, height) : QRect(top, left, height, width));
    }
  }
  return tiles;
}

QRect GetCascadePlace(QSize area, int index, QSize wanted, int step) {
  const int steps = std::max(1, std::min(area.width(), area.height()) / 2 / step);  // then it starts again
  const int offset = index % steps * step;
  const int left = std::clamp(area.width() - wanted.width(), 0, offset);  // rather whole than in line
  return {QPoint(left, offset), wanted.boundedTo(area - QSize(left, offset))};
}

QSize GetStripSize(QSize area, QSize wanted) {
  return {area.width(), std::clamp(wanted.height(), area.height() / 3, area.height())};
}

QPoint GetIconPlace(QSize area, int index, QSize icon) {
  const int columns = std::max(1, area.width() / icon.width()), rows = std::max(1, area.height() / icon.height());
  return {index % columns * icon.width(), area.height() - (index / columns % rows + 1) * icon.height()};
}

}  // namespace frame
