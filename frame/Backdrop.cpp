#include "frame/Backdrop.h"

#include "platform/Files.h"

namespace frame {

void TBackdrop::LoadBackdrop(const std::string& file, TBackdropDisplay mode) {
  FMode = mode;
  FPicture = FScaled = {};
  if (mode == TBackdropDisplay::DontDisplay || !platform::IsOrdinaryFile(file)) return;
  FPicture = QPixmap::fromImage(QImage(QString::fromStdString(file), "BMP"));
}

void TBackdrop::Paint(QPainter& painter, const QRect& area) {
  if (!IsShown()) return;
  if (FMode == TBackdropDisplay::Tiled) return painter.drawTiledPixmap(area, FPicture);
  QRect place = FPicture.rect();
  if (FMode == TBackdropDisplay::BestFit) place.setSize(place.size().scaled(area.size(), Qt::KeepAspectRatio));
  if (FMode == TBackdropDisplay::FullScreen) place.setSize(area.size());
  const qreal pixelRatio = painter.device()->devicePixelRatioF();
  if (const QSize size = place.size() * pixelRatio; FScaled.size() != size) {
    FScaled = FPicture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    FScaled.setDevicePixelRatio(pixelRatio);
  }
  place.moveCenter(area.center());
  painter.drawPixmap(place.topLeft(), FScaled);
}

}  // namespace frame
