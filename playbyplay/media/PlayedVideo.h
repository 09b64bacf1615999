#pragma once

#include <filesystem>
#include <functional>

#include <QImage>
#include <QMediaPlayer>
#include <QTimer>
#include <QVideoSink>

#include "playbyplay/ui/Media.h"

namespace playbyplay {

class TPlayedVideo final : public TVideoClip {
public:
  TPlayedVideo(const std::filesystem::path& file, std::function<void()> onChange);

  bool IsOver() const override { return FIsOver; }
  const QImage& GetPicture() const override { return FPicture; }

private:
  struct RBackendChoice {
    RBackendChoice();
  };

  void End();

  std::function<void()> FOnChange;
  bool FIsOver = false;
  QImage FPicture;
  RBackendChoice FBackend;
  QVideoSink FSink;
  QMediaPlayer FPlayer;
  QTimer FPatience;  // also what receives the others' signals: it is the first to go
};

}  // namespace playbyplay
