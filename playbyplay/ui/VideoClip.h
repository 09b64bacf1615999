#pragma once

#include <filesystem>
#include <functional>

#include <QImage>
#include <QMediaPlayer>
#include <QTimer>
#include <QVideoSink>

namespace playbyplay {

// A video file that plays, picture by picture. It is over at its end, and also when it can't be played or stands still.
class TVideoClip {
public:
  // The function is told of each new picture, and of the end. It must not destroy the clip.
  TVideoClip(const std::filesystem::path& file, std::function<void()> onChange);

  bool IsOver() const { return FIsOver; }
  const QImage& GetPicture() const { return FPicture; }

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
