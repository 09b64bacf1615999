#include "game/PendingPicture.h"

#include <memory>

#include <QImageReader>

namespace game {

namespace {

constexpr qint64 MostPixels = 4096 * 4096;  // a damaged header may claim any size

// A bitmap without a palette is never compressed, and has at least two bytes for a pixel.
bool IsCutOff(const QImageReader& reader, qint64 pixels) {
  return QImage::toPixelFormat(reader.imageFormat()).bitsPerPixel() > 8 && reader.device()->size() < 2 * pixels;
}

// Damage that only shows now leaves the picture black.
QImage DecodeBitmap(std::unique_ptr<QImageReader> reader) {
  if (QImage image = reader->read(); !image.isNull()) return image;
  QImage black(1, 1, QImage::Format_RGB32);
  black.fill(Qt::black);
  return black;
}

}  // namespace

TPendingPicture::TPendingPicture(const std::filesystem::path& file) {
  if (!std::filesystem::is_regular_file(file)) return;
  auto reader = std::make_unique<QImageReader>(QString::fromStdString(file.string()), "BMP");
  reader->setAutoDetectImageFormat(false);  // ".DIB" is another format, and no plug-in needs to be asked
  const QSize size = reader->size();
  const qint64 pixels = qint64{size.width()} * size.height();
  if (size.isEmpty() || pixels > MostPixels || IsCutOff(*reader, pixels)) return;
  FSize = size;
  FImage = std::async(std::launch::async, DecodeBitmap, std::move(reader));
}

}  // namespace game
