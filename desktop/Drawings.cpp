#include "desktop/Drawings.h"

#include <QGuiApplication>
#include <QImageReader>

namespace desktop {

QPixmap ReadDrawing(const QString& file, int size) {
  const qreal pixelRatio = qGuiApp->devicePixelRatio();
  QImageReader reader(file);
  reader.setScaledSize(QSize(size, size) * pixelRatio);
  QPixmap drawing = QPixmap::fromImageReader(&reader);
  drawing.setDevicePixelRatio(pixelRatio);
  return drawing;
}

}  // namespace desktop
