#pragma once

#include <filesystem>
#include <functional>
#include <memory>

#include <QImage>

#include "sound/link/MusicPlayer.h"

namespace playbyplay {

// A video file that plays, picture by picture. It is over at its end, and also when it can't be played or stands still.
class TVideoClip {
public:
  virtual ~TVideoClip() = default;

  virtual bool IsOver() const = 0;
  virtual const QImage& GetPicture() const = 0;
};

// What the game plays without the sound program. The fifty libraries behind it would slow every start, so it lies in a
// module beside the programs, playbyplay/media/, which is loaded when it is first needed.
class TMedia {
public:
  virtual void PlaySound(const QString& url) = 0;
  virtual sound::TMusicPlayer& GetMusicPlayer() = 0;

  // The function is told of each new picture, and of the end. It must not destroy the clip.
  virtual std::unique_ptr<TVideoClip> PlayVideo(const std::filesystem::path& file, std::function<void()> onChange) = 0;

protected:
  ~TMedia() = default;  // the module's own
};

TMedia* FindMedia();  // none when the module can't be loaded: the game goes on in silence

// The module's music player, without loading it before the first song.
class TMediaMusic final : public sound::TMusicPlayer {
public:
  ~TMediaMusic() { CloseMidi(); }

  bool PlayMidi(const std::filesystem::path& file, int level) override;
  bool IsMusicPlaying() const override;
  void StopMidi() override;
  void CloseMidi() override;

private:
  sound::TMusicPlayer* FPlayer = nullptr;
};

}  // namespace playbyplay

extern "C" playbyplay::TMedia* GetYoltMedia();  // the module's door
