#pragma once

#include <QPixmap>
#include <QString>

namespace desktop {

// A square SVG file in one size. For what a program shows at its start: a QIcon of the file would load a plug-in of
// its own, and draw four sizes for each window.
QPixmap ReadDrawing(const QString& file, int size);

}  // namespace desktop
