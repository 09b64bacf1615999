#include "sound/outputs/SpeakerOutput.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <deque>
#include <mutex>
#include <thread>

#include <QAudioSink>
#include <QMediaDevices>
#include <QThread>
#include <QTimer>

#include "sound/files/WaveFormat.h"
#include "sound/midi/SoundServer.h"

namespace sound {

namespace {

constexpr int FeedTime = 20;  // milliseconds

// How much the sound server should hold. Qt always asks for a third of it, which is too little for a busy computer.
constexpr int SinkTime = 450;

// An object on the one thread that talks to the sound server. Both are never destroyed.
QObject& GetSpeakerThread() {
  static QObject* const anchor = [] {
    if (!qEnvironmentVariableIsSet("PULSE_LATENCY_MSEC")) qputenv("PULSE_LATENCY_MSEC", QByteArray::number(SinkTime));
    auto* thread = new QThread;
    auto* object = new QObject;
    object->moveToThread(thread);
    thread->start();
    return object;
  }();
  return *anchor;
}

std::atomic<bool> IsServerAway = false;

// Qt looks for a sound server when it is first used, and once more three seconds after it has lost one. It does so on
// this thread, so that its look comes when there is something to be found.
void WaitForSoundServer() {
  constexpr std::chrono::seconds pause(2);  // a look may start a server, which takes its time
  IsServerAway = true;
  while (!HasSoundOutput()) std::this_thread::sleep_for(pause);
  IsServerAway = false;
}

}  // namespace

struct TSpeakerOutput::RShared {
  std::mutex Lock;
  std::deque<std::int16_t> Waiting;  // under the lock
  std::atomic<std::int64_t> Position = 0;
  std::atomic<bool> IsPaused = false, HasFailed = false, IsClosed = false;
};

// Lives on the speaker's thread, until the output is closed or fails. While there is nothing to play it feeds silence:
// the sink's own count of time is only right as long as it never runs dry.
class TSpeakerOutput::TFeeder final : public QObject {
public:
  TFeeder(std::shared_ptr<RShared> shared, int rate) : FShared(std::move(shared)), FRate(rate) {
    QAudioFormat format;
    format.setSampleRate(rate);
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    const QAudioDevice device = HasSoundOutput() ? QMediaDevices::defaultAudioOutput() : QAudioDevice();
    if (!device.isNull() && !FShared->IsClosed) {
      FSink = new QAudioSink(device, format, this);
      FStream = FSink->start();
    }
    connect(&FTimer, &QTimer::timeout, this, &TFeeder::Feed);
    FTimer.start(FeedTime);
    Feed();
  }

private:
  struct RStretch {
    std::int64_t Count;
    bool IsSound;  // or silence that was put in
  };

  void Feed() {
    if (HasEnded() || FShared->IsClosed) {
      FShared->HasFailed = true;
      FTimer.stop();
      deleteLater();
      if (!FShared->IsClosed) WaitForSoundServer();
      return;
    }
    CountPlayed();
    const auto room = static_cast<std::size_t>(FSink->bytesFree()) / sizeof(std::int16_t);
    if (room == 0) return;
    const bool isSound = TakeSound(room);
    if (!isSound) FUnwritten.resize(room);
    const qint64 bytes = FStream->write(reinterpret_cast<const char*>(FUnwritten.data()),
                                        static_cast<qint64>(FUnwritten.size() * sizeof(std::int16_t)));
    const std::int64_t count = std::max<qint64>(bytes, 0) / qint64{sizeof(std::int16_t)};
    FStretches.push_back({count, isSound});
    FUnwritten.erase(FUnwritten.begin(), isSound ? FUnwritten.begin() + count : FUnwritten.end());
  }

  // A stream that the server has ended only shows it by having less than no room.
  bool HasEnded() const {
    return !FStream || FSink->state() == QAudio::StoppedState || FSink->error() == QAudio::IOError ||
           FSink->bytesFree() < 0;
  }

  bool TakeSound(std::size_t room) {
    const std::lock_guard lock(FShared->Lock);
    std::deque<std::int16_t>& waiting = FShared->Waiting;
    const std::size_t wanted = FShared->IsPaused ? 0 : room - std::min(room, FUnwritten.size());
    const auto end = waiting.begin() + static_cast<std::ptrdiff_t>(std::min(wanted, waiting.size()));
    FUnwritten.insert(FUnwritten.end(), waiting.begin(), end);
    waiting.erase(waiting.begin(), end);
    return !FUnwritten.empty();
  }

  void CountPlayed() {
    const std::int64_t processed = FSink->processedUSecs() * FRate / 1'000'000;
    while (FCounted < processed && !FStretches.empty()) {
      RStretch& first = FStretches.front();
      const std::int64_t count = std::min(first.Count, processed - FCounted);
      FCounted += count;
      if (first.IsSound) FShared->Position += count;
      if ((first.Count -= count) == 0) FStretches.pop_front();
    }
  }

  const std::shared_ptr<RShared> FShared;
  const int FRate;
  QAudioSink* FSink = nullptr;
  QIODevice* FStream = nullptr;
  QTimer FTimer;
  TSamples FUnwritten;
  std::deque<RStretch> FStretches;  // in the sink
  std::int64_t FCounted = 0;
};

TSpeakerOutput::TSpeakerOutput(int rate) : FShared(std::make_shared<RShared>()) {
  FShared->HasFailed = IsServerAway.load();
  if (FShared->HasFailed) return;
  QMetaObject::invokeMethod(&GetSpeakerThread(), [shared = FShared, rate] { new TFeeder(shared, rate); });
}

TSpeakerOutput::~TSpeakerOutput() {
  FShared->IsClosed = true;
}

void TSpeakerOutput::Write(std::span<const std::int16_t> samples) {
  const std::lock_guard lock(FShared->Lock);
  FShared->Waiting.insert(FShared->Waiting.end(), samples.begin(), samples.end());
}

std::int64_t TSpeakerOutput::GetPosition() const {
  return FShared->Position;
}

std::string TSpeakerOutput::GetErrorText() const {
  return FShared->HasFailed ? "The sound output was lost." : "";
}

void TSpeakerOutput::SetPaused(bool isPaused) {
  FShared->IsPaused = isPaused;
}

}  // namespace sound
