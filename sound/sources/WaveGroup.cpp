#include "sound/sources/WaveGroup.h"

#include <cstdlib>

#include "sound/files/WaveFile.h"

namespace sound {

namespace {

class TWGTransBuffer final : public TWaveBuffer {
public:
  TWGTransBuffer(std::shared_ptr<const platform::TBytes> data, const RWaveFormat& format, const TWAVEMarker& marker,
                 bool isLoop)
      : TWaveBuffer(marker.Name, format, marker.Length),
        FData(std::move(data)),
        FSegment(CutFrames(*FData, marker.Start, marker.Length)),
        FIsLoop(isLoop) {}

  std::size_t Size() const override { return FSegment.size(); }
  std::span<const std::uint8_t> GetFrames(std::int64_t first, std::int64_t wanted) override {
    return CutFrames(FSegment, FIsLoop ? first % GetFrameCount() : first, wanted);
  }

private:
  std::shared_ptr<const platform::TBytes> FData;
  std::span<const std::uint8_t> FSegment;
  bool FIsLoop;
};

}  // namespace

// A transition is left out when the file lacks one of its states or its sound.
TWGSource::TWGSource(const std::string& file) : TQNSSource(TSourceKind::WaveGroup, file) {
  const RWaveFile wave = ReadWaveFile(CheckAbsolute(file), TWithTable::Yes);
  const RWaveTable& table = wave.Table;
  FFormat = wave.Format;
  FData = std::make_shared<platform::TBytes>(wave.ReadFrames(0, wave.FrameCount));
  for (const auto& [from, to, index] : table.Transitions) {
    if (from >= table.FromStates || to >= table.ToStates || index >= table.Markers.size()) continue;
    const TWAVEMarker& marker = table.Markers[index];
    const bool isLoop = from == to;
    if (marker.Start < 0 || marker.Length < (isLoop ? 1 : 0) || marker.Start + marker.Length > wave.FrameCount)
      continue;
    FTransitions.try_emplace({from, to, marker.Length},
                             std::make_shared<TWGTransBuffer>(FData, FFormat, marker, isLoop));
  }
}

long TWGSource::CountAcquisitions() const {
  long count = 0;
  for (const auto& [key, buffer] : FTransitions) count += buffer.use_count() - 1;
  return count;
}

std::shared_ptr<TWaveBuffer> TWGSource::FindTransition(int from, int to, std::int64_t length) const {
  std::shared_ptr<TWaveBuffer> nearest;
  const auto getDistance = [length](const auto& buffer) { return std::abs(buffer->GetFrameCount() - length); };
  const auto end = FTransitions.lower_bound({from, to + 1, 0});
  for (auto found = FTransitions.lower_bound({from, to, 0}); found != end; ++found) {
    if (!nearest || getDistance(found->second) <= getDistance(nearest)) nearest = found->second;
  }
  return nearest;
}

}  // namespace sound
