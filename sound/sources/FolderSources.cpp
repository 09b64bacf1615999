#include "sound/sources/FolderSources.h"

#include <algorithm>

#include "sound/files/WaveFile.h"

namespace sound {

namespace {

class TWDFileBufferLoaded final : public TWaveBuffer {
public:
  explicit TWDFileBufferLoaded(const RWaveFile& wave)
      : TWaveBuffer(wave.Stream.GetFile().filename(), wave.Format, wave.FrameCount),
        FData(wave.ReadFrames(0, wave.FrameCount)) {}

  std::size_t Size() const override { return FData.size(); }
  std::span<const std::uint8_t> GetFrames(std::int64_t first, std::int64_t wanted) override {
    return CutFrames(FData, first, wanted);
  }

private:
  platform::TBytes FData;
};

// Keeps its file open, and of its sound only the page that was last asked for.
class TWDFileBufferVirtual final : public TWaveBuffer {
public:
  explicit TWDFileBufferVirtual(RWaveFile wave)
      : TWaveBuffer(wave.Stream.GetFile().filename(), wave.Format, wave.FrameCount), FWave(std::move(wave)) {}

  std::size_t Size() const override { return FPage.size(); }

  std::span<const std::uint8_t> GetFrames(std::int64_t first, std::int64_t wanted) override try {
    if (first >= GetFrameCount()) return {};
    const std::int64_t pageFrames = GetFormat().FramesOfMilliseconds(PageTime);
    const std::int64_t start = first - first % pageFrames;
    if (start != FPageStart) FPage = FWave.ReadFrames(start, std::min(pageFrames, GetFrameCount() - start));
    FPageStart = start;
    return CutFrames(FPage, first - start, wanted);
  } catch (const EObjStreamError&) {
    return {};
  }

private:
  static constexpr int PageTime = 500;

  RWaveFile FWave;
  platform::TBytes FPage;
  std::int64_t FPageStart = -1;
};

}  // namespace

std::shared_ptr<TQNSSourceBuffer> TWDSource::Load(const TMessageKey& key, TLoading loading) {
  const auto file = FindFile(key);
  if (!file) return nullptr;
  if (loading == TLoading::Whole) return std::make_shared<TWDFileBufferLoaded>(ReadWaveFile(*file));
  return std::make_shared<TWDFileBufferVirtual>(ReadWaveFile(*file));
}

std::shared_ptr<TQNSSourceBuffer> TMDSource::Load(const TMessageKey& key, TLoading) {
  const auto file = FindFile(key);
  return file ? std::make_shared<TMDFileBuffer>(*file) : nullptr;
}

}  // namespace sound
