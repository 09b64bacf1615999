#include "desktop/ScreenScale.h"

#include <algorithm>

#include <QGuiApplication>
#include <QScreen>

namespace desktop {

double GetScreenScale() {
  constexpr double Width = 1024, Height = 768, Bars = 60;  // title and menus of a window, which don't shrink
  const QSize screen = QGuiApplication::primaryScreen()->size();
  return std::min({1.0, screen.width() / Width, (screen.height() - Bars) / (Height - Bars)});
}

int ScaleToScreen(int pixels) {
  return static_cast<int>(pixels * GetScreenScale());
}

}  // namespace desktop
