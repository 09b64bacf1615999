#pragma once

#include <filesystem>
#include <future>

#include <QImage>

namespace game {

// A bitmap file that is decoded on another thread, while the program builds the window for it. Copies share the
// picture.
class TPendingPicture {
public:
  TPendingPicture() = default;
  explicit TPendingPicture(const std::filesystem::path& file);

  bool IsNull() const { return FSize.isEmpty(); }  // there is no such file, or it is no whole bitmap
  QSize GetSize() const { return FSize; }
  QImage GetImage() const { return IsNull() ? QImage() : FImage.get(); }  // waits for it

private:
  QSize FSize{0, 0};
  std::shared_future<QImage> FImage;
};

}  // namespace game
