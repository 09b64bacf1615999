#include <QCoreApplication>
#include <QSoundEffect>

#include "playbyplay/media/PlayedVideo.h"
#include "sound/MidiPlayer.h"

namespace playbyplay {

namespace {

class TLoadedMedia final : public TMedia {
  // Each is made when it is first needed, and ends with the program.
  void PlaySound(const QString& url) override {
    QObject* owner = QCoreApplication::instance();
    auto* effect = owner->findChild<QSoundEffect*>(url);
    if (!effect) {
      effect = new QSoundEffect(owner);
      effect->setObjectName(url);
      effect->setSource(url);
    }
    effect->play();
  }

  sound::TMusicPlayer& GetMusicPlayer() override { return FMusic; }

  std::unique_ptr<TVideoClip> PlayVideo(const std::filesystem::path& file, std::function<void()> onChange) override {
    return std::make_unique<TPlayedVideo>(file, std::move(onChange));
  }

  sound::TMidiPlayer FMusic;
};

}  // namespace

}  // namespace playbyplay

playbyplay::TMedia* GetYoltMedia() {
  static playbyplay::TLoadedMedia media;
  return &media;
}
