#pragma once

#include <optional>
#include <span>

#include "sound/channels/AudioChannel.h"

namespace sound {

// A stretch of sampled sound in a channel's queue. Without a buffer it is silent.
class TWAVEMssg final : public TLCHMessage {
public:
  std::string Describe() const override;

  // So many samples from that offset on, at the channel's rate. Samples that can't be read are silent.
  void Render(TSamples& samples, std::int64_t offset, std::int64_t count, int rate) const;

  std::shared_ptr<TWaveBuffer> Buffer;
  std::string Origin;            // for the status display: "VAX[3,"
  std::int64_t StartOffset = 0;  // where in the buffer it begins, in the channel's samples

  std::shared_ptr<TWaveBuffer> CutBuffer;  // of the endless sound that this one cuts short, if any
  std::int64_t CutAt = 0;                  // where in that buffer
};

// A channel of sampled sound. Its positions are samples. The first device that it is patched to gives it its format.
class TLCHAudioWAVE : public TLCHAudio {
public:
  using TLCHAudio::TLCHAudio;

  std::string GetOutputLetters() const override;
  std::optional<RWaveFormat> GetSourceFormat() const;  // that of its first source, if that has one
  const RWaveFormat& GetFormat() const { return FFormat; }
  void SetFormat(const RWaveFormat& format) { FFormat = format; }
  const RMeasure& GetGaps() const { return FGaps; }  // between its sounds

  // Adds its sound from that position on to the block, which will be heard at that time.
  void FillBlock(std::span<std::int16_t> block, std::int64_t position, std::int64_t clock);

protected:
  std::int64_t PositionToTime(std::int64_t position) const override { return FFormat.MillisecondsOfFrames(position); }
  std::int64_t TimeToPosition(std::int64_t time) const override { return FFormat.FramesOfMilliseconds(time); }

  std::unique_ptr<TWAVEMssg> MakeMessage(std::shared_ptr<TWaveBuffer> buffer, const char* kind, int source) const;

private:
  void MixWithVolumes(std::span<std::int16_t> part, std::span<const std::int16_t> samples, std::int64_t position) const;

  RWaveFormat FFormat;
  std::int64_t FExpectedPosition = 0;
  RMeasure FGaps;
  TSamples FRendered;
};

std::string GetFormatLetters(const RWaveFormat& format);  // "B", "LR", or none while it isn't known

}  // namespace sound
