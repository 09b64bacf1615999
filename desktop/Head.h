#pragma once

#include <QFrame>
#include <QLabel>

namespace desktop {

// The dark band at the top of a window: its title, if there is one, and the lines that explain the window. The band
// owns the lines; the layout that you add it to owns the band.
QFrame* MakeHead(const QString& title, const QList<QLabel*>& lines = {});

}  // namespace desktop
