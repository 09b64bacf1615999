#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <span>
#include <vector>

#include "platform/Files.h"

namespace storage {

// A file of equal records, held in memory. The places of deleted records are used again. Numbers start at 1: record 0
// is the file's header, where the list of free records begins. A number without a record throws.
class RDataFile {
public:
  explicit RDataFile(std::size_t recordSize);  // an empty one
  RDataFile(platform::TBytes bytes, std::size_t recordSize, const std::filesystem::path& file);

  std::vector<int> GetNumbers() const;
  int GetEnd() const { return static_cast<int>(FInUse.size()); }  // the first number beyond the file
  std::span<const std::uint8_t> APIReadRecord(int number) const;

  int APIAddRecord(std::span<const std::uint8_t> record);  // returns its number
  void APIWriteRecord(int number, std::span<const std::uint8_t> record);
  void APIFreeRecord(int number);

  const platform::TBytes& GetBytes() const { return FBytes; }

private:
  std::span<std::uint8_t> At(int number);

  std::size_t FRecordSize;
  platform::TBytes FBytes;
  std::vector<bool> FInUse;  // by number
};

}  // namespace storage
