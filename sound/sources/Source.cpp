#include "sound/sources/Source.h"

#include <algorithm>
#include <sstream>

#include "platform/Text.h"
#include "sound/files/Archive.h"

namespace sound {

std::span<const std::uint8_t> TWaveBuffer::CutFrames(std::span<const std::uint8_t> frames, std::int64_t first,
                                                     std::int64_t wanted) const {
  const std::int64_t count = std::min(wanted, FFormat.FramesOfBytes(std::ssize(frames)) - first);
  if (count <= 0) return {};
  return frames.subspan(static_cast<std::size_t>(FFormat.BytesOfFrames(first)),
                        static_cast<std::size_t>(FFormat.BytesOfFrames(count)));
}

TMessageKey FoldKey(const TMessageKey& key) {
  const std::string* name = std::get_if<std::string>(&key);
  return name ? platform::ToUpper(*name) : key;
}

bool TQNSSource::Matches(TSourceKind kind, const std::string& name) const {
  return kind == FKind &&
         platform::EqualsInAnyCase(FName, kind == TSourceKind::Archive ? GetArchiveBase(name).string() : name);
}

std::shared_ptr<TQNSSourceBuffer> TQNSSource::Acquire(const TMessageKey& key, TLoading loading) try {
  const TMessageKey folded = FoldKey(key);
  if (const auto found = FBuffers.find(folded); found != FBuffers.end() && !found->second.expired()) {
    return found->second.lock();
  }
  std::erase_if(FBuffers, [](const auto& entry) { return entry.second.expired(); });
  std::shared_ptr<TQNSSourceBuffer> buffer = Load(key, loading);
  if (buffer) FBuffers[folded] = buffer;
  return buffer;
} catch (const platform::EFileError&) {
  return nullptr;
}

std::size_t TQNSSource::MemorySize() const {
  std::size_t size = 0;
  for (const auto& [key, buffer] : FBuffers) size += buffer.expired() ? 0 : buffer.lock()->Size();
  return size;
}

long TQNSSource::CountAcquisitions() const {
  long count = 0;
  for (const auto& [key, buffer] : FBuffers) count += buffer.use_count();
  return count;
}

TFolderSource::TFolderSource(TSourceKind kind, const std::string& folders) : TQNSSource(kind, folders) {
  std::istringstream list(folders);
  for (std::string folder; std::getline(list, folder, ';');) {
    if (!folder.empty()) FFolders.push_back(CheckAbsolute(folder));
  }
}

std::optional<std::filesystem::path> TFolderSource::FindFile(const TMessageKey& key) const {
  const std::string* name = std::get_if<std::string>(&key);
  if (!name || !platform::IsPlainFileName(*name)) return {};
  for (const std::filesystem::path& folder : FFolders) {
    std::error_code error;
    const std::filesystem::path file = platform::FindInAnyCase(folder / *name);
    if (std::filesystem::is_regular_file(file, error)) return file;
  }
  return {};
}

const std::filesystem::path& CheckAbsolute(const std::filesystem::path& path) {
  if (!path.is_absolute()) throw platform::EFileError(platform::TFileErrorKind::Other, path, "It isn't a full path.");
  return path;
}

}  // namespace sound
