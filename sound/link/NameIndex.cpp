#include "sound/link/NameIndex.h"

#include <algorithm>
#include <utility>

namespace sound {

TVATCollection TVATCollection::Load(const std::filesystem::path& file) {
  const platform::TBytes bytes = platform::GetDisk().Read(file);
  TVATCollection index;
  storage::TObjReader(bytes, file).Object(index);
  std::ranges::stable_sort(index.FEntries, {}, &TVATIndexObject::Name);
  return index;
}

platform::TBytes TVATCollection::Store() const {
  storage::TObjWriter stream;
  stream.Object(*this);
  return stream.TakeBytes();
}

std::optional<int> TVATCollection::Search(std::string_view name) const {
  const auto found = std::ranges::lower_bound(FEntries, name, std::less<>(), &TVATIndexObject::Name);
  return found != FEntries.end() && found->Name == name ? std::optional(found->Message) : std::nullopt;
}

bool TVATCollection::Insert(std::string name, int message) {
  const auto place = std::ranges::lower_bound(FEntries, name, {}, &TVATIndexObject::Name);
  if (place != FEntries.end() && place->Name == name) return false;
  FEntries.insert(place, {std::move(name), message});
  return true;
}

}  // namespace sound
