#pragma once

#include <vector>

#include <QRect>

// Where windows stand in an area whose corner is 0, 0.
namespace frame {

// Vertical: they stand side by side; horizontal: one above the other. More than three share their strips.
std::vector<QRect> GetTiles(QSize area, int count, Qt::Orientation orientation);

// Each window is a step below and to the right of the one before, and as large as it wants where there is room.
QRect GetCascadePlace(QSize area, int index, QSize wanted, int step);

// The whole width, and the height that a short list needs, but at least a third of the area.
QSize GetStripSize(QSize area, QSize wanted);

// Minimized windows stand in rows from the bottom up.
QPoint GetIconPlace(QSize area, int index, QSize icon);

}  // namespace frame
