#include "sound/devices/WaveDevice.h"

#include <algorithm>
#include <utility>

#include "sound/channels/WaveChannel.h"

namespace sound {

namespace {

// A block is replaced this long before its end, so that at least the other three are always ahead.
constexpr int RefillLead = 50;
constexpr int ShortestRefillWait = 20;

}  // namespace

void TQNSDeviceWAVE::BufferAhead(int milliseconds) {
  if (FOutput) Refill(QueueDepth + (milliseconds + BlockMs - 1) / BlockMs);
}

void TQNSDeviceWAVE::SetPaused(bool isPaused) {
  FIsPaused = isPaused;
  if (!FOutput) return;
  FOutput->SetPaused(isPaused);
  Refill();
}

TSoundResult TQNSDeviceWAVE::SetChannelFormat(TLogChannel& channel) {
  auto& wave = static_cast<TLCHAudioWAVE&>(channel);
  const std::optional<RWaveFormat> format = wave.GetSourceFormat();
  if (!FFormat.IsPlayable()) {
    if (!format) return TSoundResult::NoFormat;
    FFormat = *format;
    FTimer.Schedule(ClockNow(), [this] { OpenOutput(); });
  }
  if (format && !WaveFormatsEqual(*format, FFormat)) return TSoundResult::Mismatch;
  wave.SetFormat(FFormat);
  return TSoundResult::Ok;
}

std::string TQNSDeviceWAVE::GetOutputLetters() const {
  return GetFormatLetters(FFormat);
}

// The first block is silence, which an output may swallow as it wakes up. It doesn't count for the position.
void TQNSDeviceWAVE::OpenOutput() {
  FOutput.emplace(FContext.System, FFormat);
  FOutput->AddBlock(TSamples(static_cast<std::size_t>(GetBlockSize())));
  SetPaused(FIsPaused);
}

// Mixes until that many blocks are ahead. It schedules itself for the next block, or to see that the output still
// moves.
void TQNSDeviceWAVE::Refill(int depth) {
  const std::int64_t played = FOutput->GetPosition() - GetBlockSize();
  const auto getAhead = [&] { return FFormat.MillisecondsOfFrames(FPosition - played); };
  const auto getWait = [&](int blocks) { return getAhead() - (blocks - 1) * BlockMs - RefillLead; };
  const std::int64_t now = ClockNow();
  while (getWait(depth) <= 0) {
    FClock = now + getAhead();
    FillBlock();
  }
  FClock = now + getAhead();
  FTimer.CancelEvents();
  if (FIsPaused) return;
  FTimer.Schedule(now + std::clamp<std::int64_t>(getWait(QueueDepth), ShortestRefillWait, BlockMs),
                  [this] { Refill(); });
}

void TQNSDeviceWAVE::FillBlock() {
  const std::int64_t start = ClockNow();
  TSamples block(static_cast<std::size_t>(GetBlockSize()));
  for (auto& [ids, patch] : FPatches) {
    const std::int64_t asked = ClockNow();
    static_cast<TLCHAudioWAVE&>(patch.Channel).FillBlock(block, FPosition + patch.Offset, FClock);
    patch.RequestTime.Add(ClockNow() - asked);
  }
  FPosition += GetBlockSize();
  FOutput->AddBlock(std::move(block));
  FRefillTime.Add(ClockNow() - start);
}

}  // namespace sound
