#include "game/PendingPicture.h"

#include <QImageReader>

namespace game {

namespace {

constexpr char BitmapFormat[] = "BMP";           // ".DIB" is another format
constexpr qint64 MostPixels = 32 * 1024 * 1024;  // Qt decodes no larger one

// A file that is cut off behind its header shows what it has, or black.
QImage DecodeBitmap(const QString& file) {
  if (QImage image(file, BitmapFormat); !image.isNull()) return image;
  QImage black(1, 1, QImage::Format_RGB32);
  black.fill(Qt::black);
  return black;
}

}  // namespace

TPendingPicture::TPendingPicture(const std::filesystem::path& file) {
  if (!std::filesystem::is_regular_file(file)) return;
  const QString name = QString::fromStdString(file.string());
  const QSize size = QImageReader(name, BitmapFormat).size();
  if (size.isEmpty() || qint64{size.width()} * size.height() > MostPixels) return;
  FSize = size;
  FImage = std::async(std::launch::async, DecodeBitmap, name);
}

}  // namespace game
