#include "sound/channels/WaveChannel.h"

#include <algorithm>
#include <utility>

namespace sound {

namespace {

constexpr double HighestMixedGain = 4;

template <class T>
std::span<T> CutSpan(std::span<T> samples, std::int64_t first, std::int64_t count) {
  return samples.subspan(static_cast<std::size_t>(first), static_cast<std::size_t>(count));
}

void ReadSamples(TWaveBuffer& buffer, TSamples& samples, std::int64_t first, std::int64_t count) {
  samples.clear();
  while (std::ssize(samples) < count) {
    const auto frames = buffer.GetFrames(first + std::ssize(samples), count - std::ssize(samples));
    if (frames.empty()) break;
    AppendFrames(samples, frames, buffer.GetFormat());
  }
  samples.resize(static_cast<std::size_t>(count));
}

void ReadAtRate(TWaveBuffer& buffer, TSamples& samples, std::int64_t start, std::int64_t count, int rate) {
  const int ownRate = buffer.GetFormat().Rate;
  if (ownRate == rate) return ReadSamples(buffer, samples, start, count);

  TSamples own;
  const std::int64_t first = start * ownRate / rate;
  ReadSamples(buffer, own, first, (start + count) * ownRate / rate + 2 - first);
  samples.clear();
  for (std::int64_t sample = start; sample < start + count; ++sample) {
    const auto before = static_cast<std::size_t>(sample * ownRate / rate - first);
    const std::int64_t share = sample * ownRate % rate;
    samples.push_back(static_cast<std::int16_t>(own[before] + (own[before + 1] - own[before]) * share / rate));
  }
}

}  // namespace

std::string TWAVEMssg::Describe() const {
  return "WAVE[" + std::to_string(StartOffset) + "]" + (Delay > 0 ? " WMS[Delay " + std::to_string(Delay) + "]" : "") +
         (Buffer ? " " + Origin + Buffer->GetName() + "]" : "");
}

// A sound that it cuts short goes on for a moment and fades, or the joint would click.
void TWAVEMssg::Render(TSamples& samples, std::int64_t offset, std::int64_t count, int rate) const {
  constexpr int fadeTime = 5;  // milliseconds
  ReadAtRate(*Buffer, samples, StartOffset + offset, count, rate);
  const std::int64_t fade = std::int64_t{rate} * fadeTime / 1000;
  if (!CutBuffer || offset >= fade) return;
  TSamples former;
  ReadAtRate(*CutBuffer, former, CutAt + offset, std::min(count, fade - offset), rate);
  for (std::size_t i = 0; i < former.size(); ++i) {
    const std::int64_t share = offset + static_cast<std::int64_t>(i);
    samples[i] = static_cast<std::int16_t>((samples[i] * share + former[i] * (fade - share)) / fade);
  }
}

std::string TLCHAudioWAVE::GetOutputLetters() const {
  return GetFormatLetters(FFormat);
}

std::optional<RWaveFormat> TLCHAudioWAVE::GetSourceFormat() const {
  return GetSources().empty() ? std::nullopt : GetSources().begin()->second.Source->GetFormat();
}

void TLCHAudioWAVE::FillBlock(std::span<std::int16_t> block, std::int64_t position, std::int64_t clock) {
  const std::int64_t end = position + std::ssize(block);
  for (std::int64_t at = position; at < end;) {
    const auto slot = FMessages.FindSlot(at, end - at);
    if (!slot) break;
    at += slot->Gap;
    if (const auto& message = static_cast<const TWAVEMssg&>(slot->Element); message.Buffer) {
      message.Render(FRendered, slot->Offset, slot->Count, FFormat.Rate);
      MixWithVolumes(CutSpan(block, at - position, slot->Count), FRendered, at);
    }
    if (FExpectedPosition > 0 && FExpectedPosition < at) FGaps.Add(at - FExpectedPosition);
    FExpectedPosition = at += slot->Count;
  }
  if (end < FPosition) return;  // another device is ahead of this one
  Advance(end, clock + PositionToTime(std::ssize(block)));
  DropPastVolumes();
}

std::unique_ptr<TWAVEMssg> TLCHAudioWAVE::MakeMessage(std::shared_ptr<TWaveBuffer> buffer, const char* kind,
                                                      int source) const {
  auto message = std::make_unique<TWAVEMssg>();
  const int ownRate = buffer->GetFormat().Rate;
  message->Duration = buffer->GetFrameCount() * (FFormat.Rate > 0 ? FFormat.Rate : ownRate) / ownRate;
  message->Origin = kind + ("[" + std::to_string(GetSources().at(source).Source.GetId())) + ",";
  message->Buffer = std::move(buffer);
  return message;
}

void TLCHAudioWAVE::MixWithVolumes(std::span<std::int16_t> part, std::span<const std::int16_t> samples,
                                   std::int64_t position) const {
  for (std::int64_t done = 0; done < std::ssize(part);) {
    const auto slot = GetVolumes().FindSlot(position + done, std::ssize(part) - done);
    if (!slot) return;
    const auto getGain = [&](std::int64_t offset) {
      return std::min(slot->Element.Ramp.GainAt(offset) * GetMaster(), HighestMixedGain);
    };
    RGainRamp ramp;
    ramp.SetGain(getGain(slot->Offset));
    if (slot->Element.Ramp.Step != 0) ramp.SetGainRamp(slot->Count, getGain(slot->Offset + slot->Count));
    done += slot->Gap;
    MixWithGain(CutSpan(part, done, slot->Count), ramp, CutSpan(samples, done, slot->Count));
    done += slot->Count;
  }
}

std::string GetFormatLetters(const RWaveFormat& format) {
  return format.Channels == 0 ? "" : format.Channels == 1 ? "B" : "LR";
}

}  // namespace sound
