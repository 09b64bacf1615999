#include "playbyplay/media/PlayedVideo.h"

#include <chrono>
#include <utility>

#include <QAudioDevice>
#include <QAudioOutput>
#include <QMediaDevices>
#include <QUrl>
#include <QVideoFrame>

namespace playbyplay {

TPlayedVideo::TPlayedVideo(const std::filesystem::path& file, std::function<void()> onChange)
    : FOnChange(std::move(onChange)) {
  QObject::connect(&FSink, &QVideoSink::videoFrameChanged, &FPatience, [this](const QVideoFrame& frame) {
    if (FIsOver || !frame.isValid()) return;
    FPicture = frame.toImage();
    FPatience.start();
    FOnChange();
  });
  QObject::connect(&FPlayer, &QMediaPlayer::errorOccurred, &FPatience, [this] { End(); });
  QObject::connect(&FPlayer, &QMediaPlayer::mediaStatusChanged, &FPatience, [this](QMediaPlayer::MediaStatus status) {
    if (status == QMediaPlayer::EndOfMedia || status == QMediaPlayer::InvalidMedia) End();
  });
  QObject::connect(&FPatience, &QTimer::timeout, &FPatience, [this] { End(); });
  FPatience.start(std::chrono::seconds(5));
  FPlayer.setVideoSink(&FSink);
  if (!QMediaDevices::defaultAudioOutput().isNull()) FPlayer.setAudioOutput(new QAudioOutput(&FPlayer));
  FPlayer.setSource(QUrl::fromLocalFile(QString::fromLocal8Bit(file.c_str())));
  FPlayer.play();
}

// Qt's usual one crashes where its plug-ins aren't installed. The choice is made when the first sink is.
TPlayedVideo::RBackendChoice::RBackendChoice() {
  if (!qEnvironmentVariableIsSet("QT_MEDIA_BACKEND")) qputenv("QT_MEDIA_BACKEND", "ffmpeg");
}

void TPlayedVideo::End() {
  FIsOver = true;
  FPatience.stop();
  FOnChange();
}

}  // namespace playbyplay
