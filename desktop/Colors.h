#pragma once

#include <QColor>

#include "storage/settings/Colors.h"

namespace desktop {

// TColor::None becomes an invalid color, with which Qt draws nothing.
inline QColor ToQColor(storage::TColor color) {
  if (color == storage::TColor::None) return {};
  return {storage::GetRed(color), storage::GetGreen(color), storage::GetBlue(color)};
}

inline storage::TColor FromQColor(const QColor& color) {
  return color.isValid() ? storage::MakeColor(color.red(), color.green(), color.blue()) : storage::TColor::None;
}

}  // namespace desktop
