#pragma once

#include "sound/sources/Source.h"

namespace sound {

// WAVE files by name: each is read whole, or in pages of half a second while it plays.
class TWDSource final : public TFolderSource {
public:
  explicit TWDSource(const std::string& folders) : TFolderSource(TSourceKind::WaveFolder, folders) {}

private:
  std::shared_ptr<TQNSSourceBuffer> Load(const TMessageKey& key, TLoading loading) override;
};

// A MIDI file is read by whoever plays it: the buffer only knows where it is.
class TMDFileBuffer final : public TQNSSourceBuffer {
public:
  explicit TMDFileBuffer(const std::filesystem::path& file) : TQNSSourceBuffer(file.filename()), FPath(file) {}

  const std::filesystem::path& GetPath() const { return FPath; }
  std::size_t Size() const override { return FPath.native().size(); }

private:
  std::filesystem::path FPath;
};

class TMDSource final : public TFolderSource {
public:
  explicit TMDSource(const std::string& folders) : TFolderSource(TSourceKind::MidiFolder, folders) {}

private:
  std::shared_ptr<TQNSSourceBuffer> Load(const TMessageKey& key, TLoading loading) override;
};

}  // namespace sound
