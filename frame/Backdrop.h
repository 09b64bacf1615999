#pragma once

#include <QPainter>
#include <QPixmap>

#include "frame/Preferences.h"

namespace frame {

// The picture behind a frame's windows.
class TBackdrop {
public:
  void LoadBackdrop(const std::string& file, TBackdropDisplay mode);  // a file that is gone or damaged gives none
  bool IsShown() const { return !FPicture.isNull(); }
  void Paint(QPainter& painter, const QRect& area);

private:
  QPixmap FPicture;
  QPixmap FScaled;  // as it was painted last
  TBackdropDisplay FMode = TBackdropDisplay::DontDisplay;
};

}  // namespace frame
