#pragma once

#include <QPixmap>
#include <QString>

namespace desktop {

// Draws a square SVG file in one size. Use it for pictures that a program shows at its start: a QIcon would load a
// plug-in and draw four sizes for each window.
QPixmap ReadDrawing(const QString& file, int size);

}  // namespace desktop
