#pragma once

#include <filesystem>
#include <future>

#include <QImage>

namespace game {

// A picture that another thread reads, while the program builds the window for it. Copies share it.
class TPendingPicture {
public:
  TPendingPicture() = default;
  TPendingPicture(const std::filesystem::path& file, const QSize& size);

  QSize GetSize() const { return FSize; }
  QImage GetImage() const { return FImage.valid() ? FImage.get() : QImage(); }  // waits for it

private:
  QSize FSize{0, 0};
  std::shared_future<QImage> FImage;
};

// A bitmap file. It is read again for each size that is asked for.
class TBitmapFile {
public:
  TBitmapFile() = default;
  explicit TBitmapFile(const std::filesystem::path& name);

  bool IsNull() const { return FSize.isEmpty(); }  // there is no such file, or it isn't a complete bitmap
  QSize GetSize() const { return FSize; }
  TPendingPicture Read(const QSize& size) const { return IsNull() ? TPendingPicture() : TPendingPicture(FName, size); }

private:
  std::filesystem::path FName;
  QSize FSize{0, 0};
};

}  // namespace game
