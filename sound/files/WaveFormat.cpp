#include "sound/files/WaveFormat.h"

#include "platform/NumberText.h"

namespace sound {

namespace {

constexpr int LowestRate = 4000, HighestRate = 192000;
constexpr int SilenceOf8Bits = 128;

template <int Bits>
int GetSample(const std::uint8_t* bytes) {
  return Bits == 8 ? (bytes[0] - SilenceOf8Bits) * 256 : static_cast<std::int16_t>(bytes[0] | bytes[1] << 8);
}

template <int Bits>
void ConvertFrames(std::span<std::int16_t> samples, const std::uint8_t* frames, bool isStereo) {
  constexpr int width = Bits / 8;
  for (std::int16_t& sample : samples) {
    const int left = GetSample<Bits>(frames);
    sample = static_cast<std::int16_t>(isStereo ? (left + GetSample<Bits>(frames + width)) / 2 : left);
    frames += isStereo ? 2 * width : width;
  }
}

}  // namespace

bool RWaveFormat::IsPlayable() const {
  return Tag == Pcm && (Channels == 1 || Channels == 2) && (Bits == 8 || Bits == 16) &&
         BlockAlign == Channels * Bits / 8 && Rate >= LowestRate && Rate <= HighestRate;
}

bool WaveFormatsEqual(const RWaveFormat& a, const RWaveFormat& b) {
  if (a.Tag != b.Tag) return false;
  return a.Tag == 0 || (a.Tag == RWaveFormat::Pcm && a.Channels == b.Channels && a.Rate == b.Rate &&
                        a.BlockAlign == b.BlockAlign && a.Bits == b.Bits);
}

std::string DescribeWaveFormat(const RWaveFormat& format) {
  const bool isPcm = format.Tag == RWaveFormat::Pcm;
  const std::string name = isPcm && format.Bits == 8    ? " 8-bit PCM"
                           : isPcm && format.Bits == 16 ? "16-bit PCM"
                                                        : "Unknown";
  const std::string channels = format.Channels == 1   ? "Mono"
                               : format.Channels == 2 ? "Stereo"
                                                      : std::to_string(format.Channels) + "-channel";
  return name + ", " + channels + ", " + platform::FloatToStrWidth(format.Rate / 1000.0, 3, 1) + "-kHz";
}

void AppendFrames(TSamples& samples, std::span<const std::uint8_t> frames, const RWaveFormat& format) {
  const auto count = static_cast<std::size_t>(format.FramesOfBytes(std::ssize(frames)));
  samples.resize(samples.size() + count);
  const auto convert = format.Bits == 8 ? ConvertFrames<8> : ConvertFrames<16>;
  convert(std::span(samples).last(count), frames.data(), format.Channels == 2);
}

platform::TBytes ToFrames(std::span<const std::int16_t> samples) {
  platform::TBytes frames(2 * samples.size());
  for (std::size_t i = 0; i < samples.size(); ++i) {
    frames[2 * i] = static_cast<std::uint8_t>(samples[i]);
    frames[2 * i + 1] = static_cast<std::uint8_t>(samples[i] >> 8);
  }
  return frames;
}

}  // namespace sound
