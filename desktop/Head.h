#pragma once

#include <QFrame>
#include <QLabel>

namespace desktop {

// The dark band on top of a window: its title, unless that is empty, and below it the lines that tell what this is
// about. The band owns the lines; the layout that it is put into owns the band.
QFrame* MakeHead(const QString& title, const QList<QLabel*>& lines = {});

}  // namespace desktop
