#include <gtest/gtest.h>

#include "game/BitmapFile.h"
#include "tests/platform/TestFolder.h"

namespace game {
namespace {

class BitmapFile : public testing::Test {
protected:
  // Columns from black to red, rows from black to green.
  TBitmapFile Save(const QSize& size, QImage::Format format) {
    QImage picture(size, QImage::Format_RGB32);
    for (int y = 0; y < size.height(); ++y) {
      for (int x = 0; x < size.width(); ++x) {
        picture.setPixel(x, y, qRgb(255 * x / (size.width() - 1), 255 * y / (size.height() - 1), 99));
      }
    }
    EXPECT_TRUE(picture.convertToFormat(format).save(QString::fromStdString(FFile.string()), "BMP"));
    return TBitmapFile(FFile);
  }

  const platform::TTestFolder FFolder;
  const std::filesystem::path FFile = FFolder.GetPath() / "PARK.DIB";
};

TEST_F(BitmapFile, IsReadInEverySize) {
  constexpr int Rounding = 3;
  for (const QImage::Format format : {QImage::Format_RGB888, QImage::Format_Indexed8}) {
    const TBitmapFile file = Save({101, 47}, format);
    ASSERT_EQ(file.GetSize(), QSize(101, 47));
    for (const QSize size : {QSize(101, 47), QSize(64, 33), QSize(50, 47), QSize(7, 3), QSize(1, 1), QSize(200, 90)}) {
      const QImage picture = file.Read(size).GetImage();
      ASSERT_EQ(picture.size(), size);
      const QImage expected =
          file.Read(file.GetSize()).GetImage().scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
      for (const QPoint place :
           {QPoint(0, 0), QPoint(size.width() / 2, size.height() / 2), QPoint(size.width() - 1, size.height() - 1)}) {
        const QColor color = picture.pixelColor(place), wanted = expected.pixelColor(place);
        EXPECT_NEAR(color.red(), wanted.red(), Rounding) << size.width() << " at " << place.x();
        EXPECT_NEAR(color.green(), wanted.green(), Rounding) << size.width() << " at " << place.x();
        EXPECT_NEAR(color.blue(), wanted.blue(), Rounding) << size.width() << " at " << place.x();
      }
    }
  }
}

TEST_F(BitmapFile, IsNullWhenItIsCutOff) {
  EXPECT_TRUE(TBitmapFile(FFile).IsNull());
  Save({101, 47}, QImage::Format_RGB888);
  std::filesystem::resize_file(FFile, std::filesystem::file_size(FFile) / 2);
  EXPECT_TRUE(TBitmapFile(FFile).IsNull());
}

}  // namespace
}  // namespace game
