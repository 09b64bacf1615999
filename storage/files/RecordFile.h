#pragma once

#include <cstddef>
#include <filesystem>
#include <string_view>
#include <utility>

#include "platform/Files.h"
#include "storage/files/Record.h"

namespace storage {

// A file of equal records, whole in memory: record n stands at n times the record's size. Numbers run from 0.
template <class TRecord>
class TRecordFile {
public:
  TRecordFile() = default;  // an empty one
  TRecordFile(platform::TBytes bytes, const std::filesystem::path& file) : FBytes(std::move(bytes)) {
    if (FBytes.size() % TRecord::Size != 0) {
      throw platform::EFileError(platform::TFileErrorKind::Damaged, file, "Its last record is cut off.");
    }
  }

  std::size_t GetRecordCount() const { return FBytes.size() / TRecord::Size; }

  TRecord GetRecord(std::size_t number) const {
    if (number >= GetRecordCount()) throw std::out_of_range("There is no record of this number.");
    return ReadRecord<TRecord>(std::span(FBytes).subspan(number * TRecord::Size));
  }

  // Also adds one record at the end. Bytes that the record has no name for stay as they are.
  void SetRecord(std::size_t number, const TRecord& record) {
    if (number > GetRecordCount()) throw std::out_of_range("A record would leave a gap before it.");
    if (number == GetRecordCount()) FBytes.resize(FBytes.size() + TRecord::Size);
    WriteRecord(record, std::span(FBytes).subspan(number * TRecord::Size));
  }

  const platform::TBytes& GetBytes() const { return FBytes; }

private:
  platform::TBytes FBytes;
};

}  // namespace storage
