#pragma once

#include <vector>

#include "sound/files/Archive.h"
#include "sound/sources/Source.h"

namespace sound {

// An entry of an archive, in memory.
class TVAXMssgBuffer final : public TQNSSourceBuffer {
public:
  TVAXMssgBuffer(std::string name, platform::TBytes entry, const RWaveFormat& format);

  const std::vector<RScriptStep>& GetScript() const { return FScript; }
  std::size_t Size() const override { return FEntry.size(); }

  // The sound of one of the script's clips. It keeps the entry in memory.
  static std::shared_ptr<TWaveBuffer> GetClip(std::shared_ptr<const TVAXMssgBuffer> entry, const RScriptStep& clip);

private:
  class TClip;

  platform::TBytes FEntry;
  RWaveFormat FFormat;
  std::vector<RScriptStep> FScript;
};

class TVAXSource final : public TQNSSource {
public:
  TVAXSource(const std::string& archive, const std::string& texts);  // throws an EFileError

  std::optional<RWaveFormat> GetFormat() const override { return FArchive.GetFormat(); }

private:
  std::shared_ptr<TQNSSourceBuffer> Load(const TMessageKey& key, TLoading loading) override;

  TArchiveReader FArchive;
};

}  // namespace sound
