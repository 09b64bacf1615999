#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "platform/Files.h"

namespace sound {

// Sound as it is mixed and heard: one channel of 16 bits.
using TSamples = std::vector<std::int16_t>;

// How sound is stored. A frame holds one sample of each channel. All zero: not known yet.
struct RWaveFormat {
  static constexpr std::size_t Size = 16;
  static constexpr int Pcm = 1;

  int Tag = 0;
  int Channels = 0;
  int Rate = 0;  // frames in a second
  int BytesPerSecond = 0;
  int BlockAlign = 0;  // bytes in a frame
  int Bits = 0;

  bool IsPlayable() const;  // PCM of 8 or 16 bits, mono or stereo, with 4,000 to 192,000 frames in a second
  std::int64_t FramesOfBytes(std::int64_t bytes) const { return bytes / BlockAlign; }
  std::int64_t BytesOfFrames(std::int64_t frames) const { return frames * BlockAlign; }
  std::int64_t FramesOfMilliseconds(std::int64_t time) const { return time * Rate / 1000; }
  std::int64_t MillisecondsOfFrames(std::int64_t frames) const { return Rate > 0 ? frames * 1000 / Rate : 0; }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& format) {
    codec.U16(0, format.Tag);
    codec.U16(2, format.Channels);
    codec.I32(4, format.Rate);
    codec.I32(8, format.BytesPerSecond);
    codec.U16(12, format.BlockAlign);
    codec.U16(14, format.Bits);
  }
};

constexpr RWaveFormat MakePcmFormat(int rate, int channels = 1, int bits = 16) {
  const int blockAlign = channels * bits / 8;
  return {RWaveFormat::Pcm, channels, rate, rate * blockAlign, blockAlign, bits};
}

bool WaveFormatsEqual(const RWaveFormat& a, const RWaveFormat& b);
std::string DescribeWaveFormat(const RWaveFormat& format);

// Adds the frames of a playable format to the samples. Left and right are averaged.
void AppendFrames(TSamples& samples, std::span<const std::uint8_t> frames, const RWaveFormat& format);
platform::TBytes ToFrames(std::span<const std::int16_t> samples);  // mono, 16 bits

}  // namespace sound
