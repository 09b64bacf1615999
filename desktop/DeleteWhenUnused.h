#pragma once

#include <QThread>
#include <QTimer>

namespace desktop {

// A window may be closed while its menu or one of its dialogs is open. These still need it, so it is deleted when the
// program is back in its outermost event loop.
inline void DeleteWhenUnused(QObject& window) {
  if (window.thread()->loopLevel() <= 1) return window.deleteLater();
  QTimer::singleShot(100, &window, [&window] { DeleteWhenUnused(window); });
}

}  // namespace desktop
