#pragma once

#include <optional>

#include "sound/devices/Device.h"
#include "sound/devices/WaveOutDevice.h"

namespace sound {

// Mixes its channels in blocks, and keeps some of them ahead of the listener. The first channel gives it its format.
// Whatever that is, the mix has one channel of 16 bits.
class TQNSDeviceWAVE final : public TQNSDevice {
public:
  // A command is heard when the blocks before it have been played. The game's waits rely on these numbers.
  static constexpr int BlockMs = 500;
  static constexpr int QueueDepth = 4;

  using TQNSDevice::TQNSDevice;

  void BufferAhead(int milliseconds) override;
  void SetPaused(bool isPaused) override;

  RMediaStatus GetStatus() const override { return FOutput ? FOutput->GetStatus() : RMediaStatus(); }
  const RWaveFormat& GetFormat() const { return FFormat; }
  const RMeasure& GetRefillTime() const { return FRefillTime; }

private:
  TSoundResult SetChannelFormat(TLogChannel& channel) override;
  std::string GetOutputLetters() const override;

  void OpenOutput();
  void Refill(int depth = QueueDepth);
  void FillBlock();
  std::int64_t GetBlockSize() const { return FFormat.FramesOfMilliseconds(BlockMs); }

  RWaveFormat FFormat;
  std::optional<TMMWaveOutDevice> FOutput;
  bool FIsPaused = false;
  RMeasure FRefillTime;
};

}  // namespace sound
