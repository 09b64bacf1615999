#include "sound/sources/ArchiveSource.h"

namespace sound {

class TVAXMssgBuffer::TClip final : public TWaveBuffer {
public:
  TClip(std::shared_ptr<const TVAXMssgBuffer> entry, const RScriptStep& clip)
      : TWaveBuffer(entry->GetName(), entry->FFormat, clip.Frames),
        FOwner(std::move(entry)),
        FFrames(CutFrames(std::span(FOwner->FEntry).subspan(clip.At), 0, clip.Frames)) {}

  std::size_t Size() const override { return FFrames.size(); }
  std::span<const std::uint8_t> GetFrames(std::int64_t first, std::int64_t wanted) override {
    return CutFrames(FFrames, first, wanted);
  }

private:
  std::shared_ptr<const TVAXMssgBuffer> FOwner;
  std::span<const std::uint8_t> FFrames;
};

TVAXMssgBuffer::TVAXMssgBuffer(std::string name, platform::TBytes entry, const RWaveFormat& format)
    : TQNSSourceBuffer(std::move(name)),
      FEntry(std::move(entry)),
      FFormat(format),
      FScript(ReadScript(FEntry, format)) {}

std::shared_ptr<TWaveBuffer> TVAXMssgBuffer::GetClip(std::shared_ptr<const TVAXMssgBuffer> entry,
                                                     const RScriptStep& clip) {
  return std::make_shared<TClip>(std::move(entry), clip);
}

TVAXSource::TVAXSource(const std::string& archive, const std::string& texts)
    : TQNSSource(TSourceKind::Archive, GetArchiveBase(archive)),
      FArchive(CheckAbsolute(archive), texts.empty() ? std::filesystem::path() : CheckAbsolute(texts)) {}

std::shared_ptr<TQNSSourceBuffer> TVAXSource::Load(const TMessageKey& key, TLoading) {
  const int* number = std::get_if<int>(&key);
  auto entry = number ? FArchive.LoadEntry(*number) : std::nullopt;
  if (!entry) return nullptr;
  const std::string text = FArchive.GetMessageText(*number);
  return std::make_shared<TVAXMssgBuffer>(std::to_string(*number) + (text.empty() ? "" : " " + text), std::move(*entry),
                                          FArchive.GetFormat());
}

}  // namespace sound
