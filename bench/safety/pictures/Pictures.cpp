// ordeal_pictures FIRST COUNT: a ballpark is opened with damaged copies of its picture, which is then fitted to a
// window.
#include <cstdio>

#include <QBuffer>

#include "bench/safety/Trials.h"
#include "game/Ballparks.h"
#include "storage/files/Record.h"
#include "storage/settings/Profile.h"
#include "tests/support/Damage.h"
#include "tests/support/TestLeague.h"

namespace {

using platform::TBytes;

constexpr std::size_t WidthPlace = 18, HeightPlace = 22, CompressionPlace = 30, HeaderSize = 54;

TBytes MakePicture(QImage::Format format) {
  QImage picture(64, 36, QImage::Format_RGB32);
  for (int i = 0; i < picture.width() * picture.height(); ++i) picture.setPixel(i % 64, i / 64, qRgb(i, i / 9, i % 7));
  QBuffer file;
  picture.convertToFormat(format).save(&file, "BMP");
  return {file.data().begin(), file.data().end()};
}

// Readers trust the header, so most of the damage goes there.
TBytes DamagePicture(TBytes bytes, platform::TRandom& random) {
  const storage::codec::TWriter header(bytes);
  const auto drawSize = [&] { return (1 + random.Draw(1 << random.Draw(17))) * (random.Draw(8) == 0 ? -1 : 1); };
  if (random.Draw(2) == 0) header.I32(WidthPlace, drawSize());
  if (random.Draw(2) == 0) header.I32(HeightPlace, drawSize());
  if (random.Draw(3) == 0) header.I32(CompressionPlace, random.Draw(4));
  if (random.Draw(2) == 0) header.U8(static_cast<std::size_t>(random.Draw(HeaderSize)), random.Draw(256));
  return random.Draw(2) == 0 ? support::Damage(std::move(bytes), random) : bytes;
}

}  // namespace

int main(int argc, char** argv) try {
  if (argc != 3) throw std::invalid_argument("ordeal_pictures FIRST COUNT");
  const support::TTestHome home;
  home.Put("Data/Config Files/Yolt_YKZ.INI", "[GRAPHICS.GCI]\nSmall=64,36,256\n");
  home.Put("Data/BallParks/FL-DTEST.INI", "[Small]\nField=DTEST\n");
  const storage::TBaseballProfile profile;
  const TBytes sound[] = {MakePicture(QImage::Format_RGB32), MakePicture(QImage::Format_Indexed8),
                          MakePicture(QImage::Format_Mono)};
  bench::RunTrials("pictures", std::stoi(argv[1]), std::stoi(argv[2]), [&](int number) {
    platform::TRandom random(static_cast<std::uint32_t>(number) * 2654435761u);
    platform::GetDisk().Write(home / "Data/BallParks/DTEST.DIB",
                              DamagePicture(sound[number % std::ssize(sound)], random));
    try {
      return !game::LoadBallparkPicture({profile, "FL-DTEST"}).Picture.Read({320, 240}).GetImage().isNull();
    } catch (const std::runtime_error&) {
      return false;
    }
  });
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
