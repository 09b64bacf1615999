#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"
#include "storage/files/ObjectStream.h"

namespace sound {

// A name that the announcer can say.
struct TVATIndexObject {
  static constexpr storage::TObjectId Id = storage::TObjectId::NameIndexEntry;

  std::string Name;  // in lower case
  int Message = 0;   // the entry of the sound archive that says it
  std::array<std::uint8_t, 9> Reserved{};

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& entry) {
    stream.Text(entry.Name);
    stream.I32(entry.Message);
    stream.Bytes(entry.Reserved);
  }
};

// The names of one sound archive: the content of a ".VAT" file.
class TVATCollection {
public:
  static constexpr storage::TObjectId Id = storage::TObjectId::NameIndex;

  // A missing or damaged file throws an EFileError.
  static TVATCollection Load(const std::filesystem::path& file);
  platform::TBytes Store() const;

  const std::vector<TVATIndexObject>& GetEntries() const { return FEntries; }  // sorted by the bytes of their names
  std::optional<int> Search(std::string_view name) const;                      // letter case counts
  bool Insert(std::string name, int message);                                  // false: the name is there already

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& index) {
    stream.Items({.Limit = 100, .Delta = 100, .Sorted = true}, index.FEntries);
    stream.Bytes(index.FReserved);
  }

private:
  std::vector<TVATIndexObject> FEntries;
  std::array<std::uint8_t, 70> FReserved{};
};

}  // namespace sound
