#include "storage/files/ObjectStream.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace storage {

namespace {

constexpr std::size_t MostItems = 32767;
constexpr std::size_t LongestText = 65535;
constexpr int DeepestObject = 250;  // a player's earlier positions in a game lie in one another

}  // namespace

TObjReader::TObjReader(std::span<const std::uint8_t> bytes, std::filesystem::path source)
    : FBytes(bytes), FSource(std::move(source)) {}

void TObjReader::Text(std::string& text) {
  std::size_t length = 0;
  U16(length);
  const auto characters = Take(length);
  text.assign(characters.begin(), characters.end());
}

void TObjReader::Refuse(std::string_view what) const {
  throw platform::EFileError(platform::TFileErrorKind::Damaged, FSource, what);
}

std::size_t TObjReader::CheckCount(std::size_t count, std::size_t itemSize) const {
  if (count > FBytes.size() / itemSize) Refuse("A list is longer than the rest of it.");
  return count;
}

std::span<const std::uint8_t> TObjReader::Take(std::size_t count) {
  if (count > FBytes.size()) Refuse("It ends too early.");
  const auto taken = FBytes.first(count);
  FBytes = FBytes.subspan(count);
  return taken;
}

std::size_t TObjReader::TakeCount() {
  std::size_t count = 0;
  U16(count);
  Take(4);
  if (count > MostItems || count > FBytes.size() / 2) Refuse("A list is longer than the rest of it.");
  return count;
}

bool TObjReader::Enter(TObjectId id) {
  TObjectId found = TObjectId::None;
  U16(found);
  if (found == TObjectId::None) return false;
  if (found != id) Refuse("It contains a different kind of object than expected.");
  if (++FDepth > DeepestObject) Refuse("Its objects are nested too deeply.");
  return true;
}

void TObjWriter::Text(const std::string& text) {
  if (text.size() > LongestText) throw std::length_error("A text is too long to be stored.");
  U16(text.size());
  std::ranges::copy(text, Add(text.size()).begin());
}

std::span<std::uint8_t> TObjWriter::Add(std::size_t count) {
  FBytes.resize(FBytes.size() + count);
  return std::span(FBytes).last(count);
}

void TObjWriter::AddCount(const RCollectionForm& form, std::size_t count) {
  if (count > MostItems) throw std::length_error("A list is too long to be stored.");
  const std::size_t limit = static_cast<std::size_t>(form.Limit);
  const std::size_t step = static_cast<std::size_t>(std::max<int>(form.Delta, 1));
  const std::size_t steps = count > limit ? (count - limit + step - 1) / step : 0;
  U16(count);
  U16(std::min(limit + steps * step, MostItems));
  U16(form.Delta);
}

}  // namespace storage
