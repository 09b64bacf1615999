#include "game/BitmapFile.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

#include <QFile>
#include <QImageReader>
#include <QtEndian>

#include "platform/Files.h"

namespace game {

namespace {

constexpr qint64 MostPixels = 4096 * 4096;  // a damaged header may claim any size

// The pixels of the usual bitmap: 24 bits each, blue, green and red, in rows from the lowest up.
struct RPlainRows {
  qint64 Begin;
  QSize Size;
  qint64 GetRowLength() const { return (qint64{Size.width()} * 3 + 3) / 4 * 4; }
};

// None: it is a bitmap of another kind, or cut off.
std::optional<RPlainRows> FindPlainRows(QFile& file) {
  constexpr qsizetype HeaderSize = 54, Begin = 10, Width = 18, Height = 22, Bits = 28, Compression = 30;
  const QByteArray header = file.read(HeaderSize);
  if (header.size() < HeaderSize || !header.startsWith("BM")) return {};
  const auto getNumber = [&](qsizetype at) { return qFromLittleEndian<qint32>(header.constData() + at); };
  const RPlainRows rows{getNumber(Begin), {getNumber(Width), getNumber(Height)}};
  const bool isPlain = qFromLittleEndian<qint16>(header.constData() + Bits) == 24 && getNumber(Compression) == 0;
  if (!isPlain || rows.Begin < HeaderSize || rows.Size.isEmpty()) return {};
  const bool isWhole = rows.Size.height() <= (file.size() - rows.Begin) / rows.GetRowLength();
  return isWhole ? std::optional(rows) : std::nullopt;
}

// Makes a picture smaller while its rows come in, from the lowest up, so that the large one is never in memory. Each
// pixel is the mean of the area that it covers. A row or column of the large picture counts as many parts as the small
// one has rows or columns, and one of the small picture needs as many as the large one has.
class TShrinker {
public:
  // It makes the rows from `row` on upwards.
  TShrinker(const QSize& from, const QSize& to, QRgb* row)
      : FTo(to),
        FRowParts(from.height()),
        FShare(1 / (static_cast<float>(from.width()) * static_cast<float>(from.height()))),
        FRow(row),
        FNeeded(from.height()),
        FSums(static_cast<std::size_t>(GetRoom(from.width()))) {
    for (int x = 0; x < to.width(); ++x) {
      const int begin = x * from.width(), end = begin + from.width();
      const int first = begin / to.width(), last = (end - 1) / to.width();
      FSpans.push_back({3 * first, 3 * last, static_cast<quint32>((first + 1) * to.width() - begin),
                        static_cast<quint32>(first == last ? 0 : end - last * to.width())});
    }
  }

  // How many colors a row has room for: the compiler handles some at a time.
  static qsizetype GetRoom(int width) { return (qsizetype{width} * 3 + Step - 1) / Step * Step; }

  void AddRow(const char* row, int parts) {
    while (parts > 0) {
      const int taken = std::min(parts, FNeeded);
      const auto* __restrict colors = reinterpret_cast<const uchar*>(row);
      quint32* __restrict sums = FSums.data();
      for (std::size_t i = 0; i < FSums.size(); i += Step, colors += Step, sums += Step) {
        for (int k = 0; k < Step; ++k) sums[k] += static_cast<quint32>(taken) * colors[k];
      }
      parts -= taken;
      FNeeded -= taken;
      if (FNeeded == 0) FinishRow();
    }
  }

private:
  static constexpr qsizetype Step = 16;

  // The columns of the large picture that a pixel covers, and how many parts of the outer two.
  struct RSpan {
    int First, Last;
    quint32 FirstParts, LastParts;
  };

  void FinishRow() {
    const auto whole = static_cast<quint32>(FTo.width());
    QRgb* pixel = FRow;
    for (const RSpan& span : FSpans) {
      const auto getMean = [&](int color) {
        const quint32* sums = FSums.data() + color;
        quint32 sum = span.FirstParts * sums[span.First] + span.LastParts * sums[span.Last];
        for (int i = span.First + 3; i < span.Last; i += 3) sum += whole * sums[i];
        return static_cast<int>(static_cast<float>(sum) * FShare + 0.5f);
      };
      *pixel++ = qRgb(getMean(2), getMean(1), getMean(0));
    }
    std::ranges::fill(FSums, 0);
    FNeeded = FRowParts;
    FRow -= FTo.width();
  }

  const QSize FTo;
  const int FRowParts;
  const float FShare;  // of one part of one pixel in the mean
  QRgb* FRow;
  int FNeeded;
  std::vector<quint32> FSums;  // of the row that is being made: 4096 x 4096 pixels fit
  std::vector<RSpan> FSpans;   // one for each pixel of a row
};

// Makes the rows from `begin` to `end` of a picture of that size, counted from below.
void ReadBand(const std::filesystem::path& name, const RPlainRows& rows, const QSize& size, QRgb* pixels, int begin,
              int end) {
  const qint64 first = qint64{begin} * rows.Size.height();
  qint64 parts = (qint64{end} - begin) * rows.Size.height();
  QFile file(name);
  if (!file.open(QIODevice::ReadOnly) || !file.seek(rows.Begin + first / size.height() * rows.GetRowLength())) return;
  TShrinker shrinker(rows.Size, size, pixels + (qsizetype{size.height()} - 1 - begin) * size.width());
  QByteArray row(std::max<qsizetype>(rows.GetRowLength(), TShrinker::GetRoom(rows.Size.width())), 0);
  for (qint64 offered = size.height() - first % size.height(); parts > 0; offered = size.height()) {
    if (file.read(row.data(), rows.GetRowLength()) <= 0) return;
    const qint64 taken = std::min(parts, offered);
    shrinker.AddRow(row.constData(), static_cast<int>(taken));
    parts -= taken;
  }
}

QImage ReadShrunk(const std::filesystem::path& name, const RPlainRows& rows, const QSize& size) {
  constexpr int Bands = 4;  // as many threads
  QImage image(size, QImage::Format_RGB32);
  auto* pixels = reinterpret_cast<QRgb*>(image.bits());
  std::vector<std::future<void>> bands;
  for (int i = 0; i < Bands; ++i) {
    bands.push_back(std::async(std::launch::async, ReadBand, name, rows, size, pixels, size.height() * i / Bands,
                               size.height() * (i + 1) / Bands));
  }
  for (const auto& band : bands) band.wait();
  return image;
}

std::unique_ptr<QImageReader> MakeReader(QFile& file) {
  file.seek(0);
  auto reader = std::make_unique<QImageReader>(&file, "BMP");
  reader->setAutoDetectImageFormat(false);  // ".DIB" is another format, and no plug-in needs to be asked
  return reader;
}

// Damage that only shows now leaves the picture black.
QImage ReadBitmap(const std::filesystem::path& name, const QSize& size) {
  QFile file(name);
  const auto rows = file.open(QIODevice::ReadOnly) ? FindPlainRows(file) : std::nullopt;
  if (rows && rows->Size.width() >= size.width() && rows->Size.height() >= size.height()) {
    return ReadShrunk(name, *rows, size);
  }
  QImage image = MakeReader(file)->read();
  if (!image.isNull()) return image.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  image = QImage(size, QImage::Format_RGB32);
  image.fill(Qt::black);
  return image;
}

// A bitmap without a palette is never compressed, and has at least two bytes for a pixel.
bool IsCutOff(const QImageReader& reader, qint64 pixels) {
  return QImage::toPixelFormat(reader.imageFormat()).bitsPerPixel() > 8 && reader.device()->size() < 2 * pixels;
}

QSize ReadSize(QFile& file) {
  if (const auto rows = FindPlainRows(file)) return rows->Size;
  const auto reader = MakeReader(file);
  const QSize size = reader->size();
  return size.isEmpty() || IsCutOff(*reader, qint64{size.width()} * size.height()) ? QSize(0, 0) : size;
}

}  // namespace

TPendingPicture::TPendingPicture(const std::filesystem::path& file, const QSize& size)
    : FSize(size), FImage(std::async(std::launch::async, ReadBitmap, file, size)) {}

TBitmapFile::TBitmapFile(const std::filesystem::path& name) : FName(name) {
  QFile file(name);
  if (!platform::IsOrdinaryFile(name) || !file.open(QIODevice::ReadOnly)) return;
  const QSize size = ReadSize(file);
  if (qint64{size.width()} * size.height() <= MostPixels) FSize = size;
}

}  // namespace game
