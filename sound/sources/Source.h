#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "sound/files/WaveFormat.h"
#include "sound/link/MessageTree.h"
#include "sound/link/Protocol.h"

namespace sound {

// One item of a source. It lives as long as somebody holds it, also beyond its source.
class TQNSSourceBuffer {
public:
  explicit TQNSSourceBuffer(std::string name) : FName(std::move(name)) {}
  virtual ~TQNSSourceBuffer() = default;

  const std::string& GetName() const { return FName; }
  virtual std::size_t Size() const = 0;  // the bytes of memory that it holds

private:
  std::string FName;
};

// An item that is sampled sound.
class TWaveBuffer : public TQNSSourceBuffer {
public:
  TWaveBuffer(std::string name, const RWaveFormat& format, std::int64_t frameCount)
      : TQNSSourceBuffer(std::move(name)), FFormat(format), FFrameCount(frameCount) {}

  const RWaveFormat& GetFormat() const { return FFormat; }
  std::int64_t GetFrameCount() const { return FFrameCount; }

  // The frames are valid until the next call. At the end of a page or a loop there are fewer than wanted: ask again.
  // There are none beyond the sound's end, or where it can't be read.
  virtual std::span<const std::uint8_t> GetFrames(std::int64_t first, std::int64_t wanted) = 0;

protected:
  std::span<const std::uint8_t> CutFrames(std::span<const std::uint8_t> frames, std::int64_t first,
                                          std::int64_t wanted) const;

private:
  RWaveFormat FFormat;
  std::int64_t FFrameCount;
};

TMessageKey FoldKey(const TMessageKey& key);  // names are alike in any letter case

enum class TLoading { Whole, Paged };

// A named store of sounds. All who ask for the same item at a time share one buffer.
class TQNSSource {
public:
  TQNSSource(TSourceKind kind, std::string name) : FKind(kind), FName(std::move(name)) {}
  virtual ~TQNSSource() = default;

  TSourceKind GetKind() const { return FKind; }
  const std::string& GetName() const { return FName; }
  bool Matches(TSourceKind kind, const std::string& name) const;
  virtual std::optional<RWaveFormat> GetFormat() const { return {}; }  // none: each item has its own

  // Null: there is no such item, or it can't be read.
  std::shared_ptr<TQNSSourceBuffer> Acquire(const TMessageKey& key, TLoading loading = TLoading::Whole);

  virtual std::size_t MemorySize() const;
  virtual long CountAcquisitions() const;

protected:
  virtual std::shared_ptr<TQNSSourceBuffer> Load(const TMessageKey&, TLoading) { return nullptr; }

private:
  TSourceKind FKind;
  std::string FName;
  std::map<TMessageKey, std::weak_ptr<TQNSSourceBuffer>> FBuffers;
};

// A source whose name is a list of folders, joined by ";", and whose items are the files in them.
class TFolderSource : public TQNSSource {
public:
  TFolderSource(TSourceKind kind, const std::string& folders);  // throws an EFileError unless all are absolute

protected:
  // The first regular file of that name, in any letter case. A name that leads elsewhere finds nothing.
  std::optional<std::filesystem::path> FindFile(const TMessageKey& key) const;

private:
  std::vector<std::filesystem::path> FFolders;
};

const std::filesystem::path& CheckAbsolute(const std::filesystem::path& path);  // throws an EFileError

}  // namespace sound
