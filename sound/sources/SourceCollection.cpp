#include "sound/sources/SourceCollection.h"

#include "sound/sources/ArchiveSource.h"
#include "sound/sources/FolderSources.h"
#include "sound/sources/WaveGroup.h"

namespace sound {

namespace {

std::unique_ptr<TQNSSource> MakeSource(TSourceKind kind, const std::string& name, const std::string& texts) {
  if (kind == TSourceKind::WaveGroup) return std::make_unique<TWGSource>(name);
  if (kind == TSourceKind::WaveFolder) return std::make_unique<TWDSource>(name);
  if (kind == TSourceKind::Archive) return std::make_unique<TVAXSource>(name, texts);
  return std::make_unique<TMDSource>(name);
}

}  // namespace

std::optional<int> TQNSSourceCollection::Open(TSourceKind kind, const std::string& name, const std::string& texts) try {
  for (const auto& [id, source] : *this) {
    if (source->Matches(kind, name)) return id;
  }
  const int id = GetFreeId();
  if (id == NoId || name.empty()) return {};
  AddAt(id, MakeSource(kind, name, texts));
  return id;
} catch (const platform::EFileError&) {
  return {};
}

}  // namespace sound
